/*
 * Feeds whole error messages to both rewrites and compares the text that the assistant would get.
 */
import { describe, expect, it } from "vitest"
import { createErrorPathRewrite, rewriteWindowsErrorPaths } from "./createErrorPathRewrite.ts"

describe("with a folder mounted, a message", () => {
  // "/" is dropped as a root, and longer roots are tried first: otherwise "/home/ann/work (1)/b"
  // would become "/local-mount/work (1)/b". The brackets in that name must be escaped to match as
  // plain text.
  const rewrite = createErrorPathRewrite(["/home/ann", "/", "/home/ann/work (1)"])
  it.each([
    ["ENOENT: open '/home/ann/a.txt'", "ENOENT: open '/local-mount/a.txt'"],
    ["cp: /home/ann/work (1)/b: busy", "cp: /local-mount/b: busy"],
    ["EACCES: open '/notes/a.txt'", "EACCES: open '/local-mount/notes/a.txt'"],
    ["EACCES: scandir '/'", "EACCES: scandir '/local-mount'"],
    ["ENOENT: rename '/a' -> '/b'", "ENOENT: rename '/local-mount/a' -> '/local-mount/b'"],
    ["no '/local-mount/a.txt'", "no '/local-mount/a.txt'"],
    ["see /home/anna/a.txt", "see /home/anna/a.txt"]
  ])("%j becomes %j", (message, told) => {
    expect(rewrite(message)).toBe(told)
  })
})

it("names Windows paths as the assistant knows them", () => {
  expect(
    rewriteWindowsErrorPaths(String.raw`EPERM: open 'c:\Users\ann\a.txt', '/local-mount/x', '/'`)
  ).toBe("EPERM: open '/local-mount/C/Users/ann/a.txt', '/local-mount/x', '/local-mount'")
})
