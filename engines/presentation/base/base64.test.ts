/*
 * Compares the written base64 with that of Node's Buffer, reads it back, and checks that malformed
 * texts throw.
 */
import { expect, it } from "vitest"
import { base64ToUint8Array, uint8ArrayToBase64 } from "./base64.ts"

it("writes and reads bytes of any length, and only those of the view", () => {
  const all = Uint8Array.from({ length: 60_000 }, (_, i) => (i * 7919) >> 3)
  // Around 24_576, the writer's piece size, the last piece is short, whole or a single byte.
  for (const length of [0, 1, 2, 3, 4, 24_575, 24_576, 24_577, 50_000]) {
    const bytes = all.subarray(5, 5 + length)
    const text = uint8ArrayToBase64(bytes)
    expect(text).toBe(Buffer.from(bytes).toString("base64"))
    expect(base64ToUint8Array(text)).toEqual(new Uint8Array(bytes))
  }
})

it.each(["QQ=", "QU=D", "A===", "====", "QQ\n=", "Q-_="])("refuses %j", (text) => {
  expect(() => base64ToUint8Array(text)).toThrow("Invalid base64 image data.")
})
