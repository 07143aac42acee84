/** The bytes are no archive of parts, or a part of it can't be read. */
export class PackageError extends Error {
  override readonly name = "PackageError"
}
