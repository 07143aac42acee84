/** Every other control character is one that only programs write. */
const textControls = new Set(Array.from("\b\t\n\v\f\r\u001B", (char) => char.charCodeAt(0)))

/** Whether somebody could have written these bytes, be it in UTF-8 or an older encoding. */
export const isText = (bytes: Uint8Array): boolean =>
  bytes.every((byte) => byte >= 0x20 || textControls.has(byte))
