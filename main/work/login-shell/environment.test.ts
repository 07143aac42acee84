/*
 * Checks the steps that lead to the environment of a user's command, from the shell's raw output
 * to the merged variables and the choice of the shell. Each test hands literal values to one
 * function and compares the result, so no shell is started and the tests share no changing state.
 */
import { expect, it } from "vitest"
import { mergeHostCommandEnvironment } from "./mergeHostCommandEnvironment.ts"
import { mergeProcessEnv } from "./mergeProcessEnv.ts"
import {
  ENVIRONMENT_MARKER_BUFFER,
  parseUserShellEnvironment
} from "./parseUserShellEnvironment.ts"
import { resolveDefaultShell } from "./resolveDefaultShell.ts"
import { mergePathsOf } from "./searchPath.ts"
import { withoutPackageScript } from "./withoutPackageScript.ts"

const marker = ENVIRONMENT_MARKER_BUFFER.toString()

it("reads what stands behind the last marker", () => {
  // What stands before the last marker is dropped, the old A and B included. "A=1=2" is split at
  // its first "=", "=C:=x" has no name and "noise" has no "=", so both are left out. The later B
  // wins, and it counts without a closing "\0".
  const output = `Welcome!${marker}A=old\0B=old\0${marker}A=1=2\0=C:=x\0noise\0B=\n\0B=ü`
  expect(parseUserShellEnvironment(Buffer.from(output))).toEqual({ A: "1=2", B: "ü" })
  expect(() => parseUserShellEnvironment(Buffer.from("A=1"))).toThrow(
    "User shell environment marker was not found"
  )
})

// A lone variable in another case gives way: Editor "a" becomes EDITOR "b", and an undefined
// override removes it. Where one side has both spellings, they stay apart: with http_proxy "a" and
// HTTP_PROXY "b", the override HTTP_PROXY "c" leaves http_proxy at "a".
it.each([
  {
    when: "the case differs",
    base: { Editor: "a" },
    overrides: { EDITOR: "b" },
    merged: { EDITOR: "b" }
  },
  {
    when: "a variable goes",
    base: { Editor: "a", B: "b" },
    overrides: { EDITOR: undefined },
    merged: { B: "b" }
  },
  {
    when: "the overrides have both forms",
    base: { Http_Proxy: "old" },
    overrides: { http_proxy: "a", HTTP_PROXY: "b" },
    merged: { http_proxy: "a", HTTP_PROXY: "b" }
  },
  {
    when: "the base has both forms",
    base: { http_proxy: "a", HTTP_PROXY: "b" },
    overrides: { HTTP_PROXY: "c" },
    merged: { http_proxy: "a", HTTP_PROXY: "c" }
  }
])("merges variables when $when", ({ base, overrides, merged }) => {
  expect(mergeProcessEnv(base, overrides)).toEqual(merged)
})

it("gives a command what the profile sets, and what belongs to the app", () => {
  const app = { PATH: "/b:/c", EDITOR: "nano", OSKA_AGENT: "new", DISPLAY: ":1", TERM: "dumb" }
  const shell = { PATH: "/a:/b", EDITOR: "vim", OSKA_AGENT: "old", DISPLAY: ":0", SHLVL: "2" }
  // The given folder comes first, then the shell's "/a:/b", then "/c", as "/b" is there already.
  // EDITOR is the profile's, DISPLAY stays the app's, and SHLVL is not passed on.
  expect(mergeHostCommandEnvironment(app, shell, "/p")).toEqual({
    PATH: "/p:/a:/b:/c",
    EDITOR: "vim",
    OSKA_AGENT: "new",
    DISPLAY: ":1",
    TERM: "dumb"
  })
})

it("keeps each folder of a search path once", () => {
  // Windows paths are compared without case, so "c:\tools" repeats "C:\Tools" and the first
  // spelling stays. Empty parts and undefined values vanish. On Linux "/a" and "/A" are two
  // folders.
  const values = ["C:\\Tools;;D:\\Bin", undefined, "", "c:\\tools;E:\\"]
  expect(mergePathsOf("win32", values)).toBe("C:\\Tools;D:\\Bin;E:\\")
  expect(mergePathsOf("linux", ["/a:/A", "/a:/b"])).toBe("/a:/A:/b")
})

it("leaves out what npm gives the app that it starts", () => {
  const bare = { PATH: "/home/a/bin:/bin", EDITOR: "vim" }
  const given = {
    EDITOR: "vim",
    PATH: `/oska/node_modules/.bin:/npm/bin/node-gyp-bin:${bare.PATH}`,
    npm_lifecycle_event: "start",
    npm_config_prefix: "/usr",
    INIT_CWD: "/oska"
  }
  expect(withoutPackageScript(given)).toEqual(bare)
  // With nothing to leave out, the same object comes back and not a copy.
  expect(withoutPackageScript(bare)).toBe(bare)
})

const noRecord = () => {
  throw new Error("no such user")
}

// The account's record wins over SHELL. When the lookup throws or gives null, SHELL counts, unless
// it is empty; after that comes the platform's default, "/bin/sh" or "/bin/zsh" here.
it.each([
  { platform: "linux", env: { SHELL: "/bin/a" }, readLoginShell: () => "/bin/b", shell: "/bin/b" },
  { platform: "linux", env: { SHELL: "/bin/a" }, readLoginShell: noRecord, shell: "/bin/a" },
  { platform: "linux", env: { SHELL: "" }, readLoginShell: () => null, shell: "/bin/sh" },
  { platform: "darwin", env: {}, readLoginShell: noRecord, shell: "/bin/zsh" }
] as const)("takes $shell for the account's shell on $platform", ({ shell, ...given }) => {
  expect(resolveDefaultShell(given)).toBe(shell)
})
