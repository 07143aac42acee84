/*
 * Builds small icon files by hand and checks that readIcns picks the narrowest picture that is
 * wide enough, or else the widest.
 */
import { expect, it } from "vitest"
import { readIcns } from "./readIcns.ts"

const entry = (type: string, data: Buffer): Buffer => {
  // The length counts the 8 bytes of the header as well.
  const length = Buffer.alloc(4)
  length.writeUInt32BE(8 + data.length)
  return Buffer.concat([Buffer.from(type), length, data])
}

function aPicture(width: number): Buffer {
  const png = Buffer.alloc(24)
  png.write("\u0089PNG\r\n\u001A\n\0\0\0\rIHDR", "latin1")
  png.writeUInt32BE(width, 16)
  return png
}

it.each([
  { has: [128, 16, 64, 512], wants: 64, width: 64 },
  { has: [128, 16, 512], wants: 64, width: 128 },
  { has: [16, 32], wants: 64, width: 32 },
  { has: [], wants: 64, width: undefined }
])("finds $width among $has when $wants is wanted", ({ has, wants, width }) => {
  const pictures = has.map((size) => entry("ic07", aPicture(size)))
  const file = entry("icns", Buffer.concat([entry("TOC ", Buffer.alloc(16)), ...pictures]))
  // The end may be missing.
  for (const whole of [file, Buffer.concat([file, Buffer.from("ic10\0\0\0\u0001")])]) {
    // The appended header gives a length of 1, less than a header takes, so reading ends there and
    // keeps the pictures found before.
    expect(readIcns(whole, wants)?.readUInt32BE(16)).toBe(width)
  }
})
