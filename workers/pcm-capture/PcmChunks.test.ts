/*
 * Tests how samples are limited, scaled and carried over between calls.
 */
import { expect, it } from "vitest"
import { PcmChunks } from "./PcmChunks.ts"

it("gives whole chunks of limited samples, and keeps the rest for later", () => {
  const chunks: number[][] = []
  const pcm = new PcmChunks(3, (chunk) => chunks.push([...new Int16Array(chunk)]))
  pcm.add(Float32Array.of(-1, 1, -7, 7))
  expect(chunks).toEqual([[-32_768, 32_767, -32_768]])
  pcm.add(Float32Array.of(0.5, -0.99999))
  // The leftover 7 counts as 1, and 0.5 * 32,767 = 16,383.5 loses its fraction.
  expect(chunks[1]).toEqual([32_767, 16_383, -32_767])
})
