/** How much of a memory is written. */
const written = new WeakMap<ArrayBuffer, number>()

/**
 * Both, one after the other. There is room behind the result, and the next bytes are written there: a program
 * may print thousands of lines a second, and each would copy all that is held. `bytes` stays as it is.
 */
export function appendBytes(
  bytes: Uint8Array<ArrayBuffer>,
  added: Uint8Array
): Uint8Array<ArrayBuffer> {
  const { buffer, byteOffset, length } = bytes
  const end = byteOffset + length
  const isLatest = written.get(buffer) === end
  if (isLatest && end + added.length <= buffer.byteLength) {
    const joined = new Uint8Array(buffer, byteOffset, length + added.length)
    joined.set(added, length)
    written.set(buffer, end + added.length)
    return joined
  }
  const memory = new Uint8Array(2 * (length + added.length))
  memory.set(bytes)
  memory.set(added, length)
  written.set(memory.buffer, length + added.length)
  return memory.subarray(0, length + added.length)
}
