import { createHash } from "node:crypto"

/** The same id for the same key, in the form of a UUID that its maker has filled (version 8). */
export async function uuidFromKey(key: string): Promise<string> {
  const bytes = createHash("sha256").update(key).digest().subarray(0, 16)
  bytes[6] = (bytes[6]! & 0x0f) | 0x80
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  return bytes.toString("hex").replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-")
}
