import { isUtf8 } from "node:buffer"
import { toBuffer } from "../text/toBuffer.ts"

/** Nobody writes these letters. The lower half of each is the byte that it stands for. */
const FIRST_ESCAPE = 0xee80
const ESCAPES = /[\uee80-\ueeff]/g

/**
 * The emulator works on text. A file that isn't UTF-8, such as a picture or an old letter, would leave a
 * loop, a group or `sed -i` with other bytes than it came with. So each byte that means no letter travels
 * as a letter that no pattern asks for, and becomes itself again when it is written.
 */
export class RawBytes {
  /** Until then, such a letter is somebody's own. */
  private hasEscaped = false

  /** Letters, as far as the bytes are some. */
  readText(bytes: Uint8Array): string {
    const buffer = toBuffer(bytes)
    return isUtf8(buffer) ? buffer.toString("utf8") : this.escape(buffer)
  }

  /** One character a byte. */
  readBytes(bytes: Uint8Array): string {
    const buffer = toBuffer(bytes)
    return isUtf8(buffer) ? buffer.toString("latin1") : this.escape(buffer)
  }

  write(text: string, encoding: NodeJS.BufferEncoding): Uint8Array {
    if (!this.hasEscaped) return Buffer.from(text, encoding)
    if (encoding === "latin1" || encoding === "binary") {
      return Buffer.from(this.restore(text), "latin1")
    }
    const pieces = text.split(/([\uee80-\ueeff]+)/)
    return Buffer.concat(
      pieces.map((piece, index) => {
        const bytes = Buffer.from(piece, "latin1")
        // Letters that were joined with such bytes may have come as bytes, too.
        const isRaw = index % 2 === 1 || (pieces.length > 1 && isBytesOfLetters(piece))
        return isRaw ? bytes : Buffer.from(piece, "utf8")
      })
    )
  }

  /** One character a byte, all of them themselves, also when they have come through a pipe as letters. */
  restore(bytes: string): string {
    if (!this.hasEscaped) return bytes
    // The lower half is the byte.
    if (bytes.search(ESCAPES) !== -1) return Buffer.from(bytes, "latin1").toString("latin1")
    if (!/\u00ee[\u00ba\u00bb][\u0080-\u00bf]/.test(bytes) || !isBytesOfLetters(bytes)) return bytes
    const text = Buffer.from(bytes, "latin1").toString("utf8")
    return toBuffer(this.write(text, "utf8")).toString("latin1")
  }

  /** For reading only. */
  show(text: string): string {
    return this.hasEscaped ? text.replace(ESCAPES, "\ufffd") : text
  }

  private escape(buffer: Buffer): string {
    this.hasEscaped = true
    return buffer
      .toString("latin1")
      .replace(/[\u0080-\u00ff]/g, (byte) =>
        String.fromCharCode(FIRST_ESCAPE - 0x80 + byte.charCodeAt(0))
      )
  }
}

export function isBytesOfLetters(text: string): boolean {
  return !/[^\0-\u00ff]/.test(text) && isUtf8(Buffer.from(text, "latin1"))
}
