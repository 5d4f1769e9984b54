#pragma once

struct Net;

// The streets of the little town on the secret door.
extern const Net town1;
