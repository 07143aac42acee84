/*
 * Runs the rewritten launch command for real, with a dozen extra descriptors open on /dev/zero,
 * and checks that the program it starts holds none of them. Its arguments and any further
 * parameters have to arrive unchanged.
 */
import { spawnSync } from "node:child_process"
import { closeSync, openSync } from "node:fs"
import { expect, it } from "vitest"
import { relaunchAppImageWithoutInheritedDescriptors } from "./relaunchAppImage.ts"

it.skipIf(process.platform !== "linux")("starts the new app without the old one's files", () => {
  const file = openSync("/dev/zero", "r")
  const updater = {
    spawnLogged: (command: string, args: readonly string[] = [], ...rest: readonly unknown[]) => {
      // The first three entries are the standard streams, so the twelve copies become descriptors
      // 3 to 14, the range that the script closes.
      const stdio = ["ignore", "pipe", "inherit", ...Array<number>(12).fill(file)] as const
      const { stdout } = spawnSync(command, args, { stdio: [...stdio], encoding: "utf8" })
      return [stdout.trim().split("\n"), rest]
    }
  }
  relaunchAppImageWithoutInheritedDescriptors(updater)
  // The script reads the descriptors of its own shell, `$$`; a count of 0 means that none of the
  // twelve got through.
  const script = 'echo "$1"; readlink /proc/$$/fd/* | grep -c /dev/zero'
  const result = updater.spawnLogged("/bin/sh", ["-c", script, "new", "a b; $(exit)"], "kept")
  closeSync(file)
  expect(result).toEqual([["a b; $(exit)", "0"], ["kept"]])
})
