import { createHash } from "node:crypto"

/** Tells one content of a file from another. */
export const digestOf = (bytes: Uint8Array): string =>
  createHash("sha256").update(bytes).digest("hex")
