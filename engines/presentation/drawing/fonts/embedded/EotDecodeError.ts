/** An embedded font that can't be read. */
export class EotDecodeError extends Error {
  override readonly name = "EotDecodeError"
}
