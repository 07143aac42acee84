/*
 * Pins the range edges from either side: 100.63 and 172.32 are public, 100.64 and 172.31 are not,
 * nor is an octet of 256.
 */
import { expect, it } from "vitest"
import { isPrivateOrLoopbackIpv4 } from "./isPrivateOrLoopbackIpv4.ts"

it.each([
  [[100, 63, 0, 1], false],
  [[172, 32, 0, 1], false],
  [[100, 64, 0, 1], true],
  [[172, 31, 255, 255], true],
  [[169, 254, 1, 1], true],
  [[240, 0, 0, 1], true],
  [[8, 8, 8, 256], true]
] as const)("%j is not public: %s", (octets, isPrivate) => {
  expect(isPrivateOrLoopbackIpv4(octets)).toBe(isPrivate)
})
