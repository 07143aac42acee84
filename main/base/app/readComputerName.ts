import { execFile } from "node:child_process"
import { hostname } from "node:os"
import { promisify } from "node:util"

const SCUTIL_PATH = "/usr/sbin/scutil"
const SCUTIL_TIMEOUT_MS = 2000

/** Longer ones are cut off by the systems themselves. */
const MAX_NAME_LENGTH = 255

type RunCommand = (path: string, args: readonly string[], timeoutMs: number) => Promise<string>

/** What the person calls this computer. Undefined when nobody knows. */
export async function readComputerName(
  platform: NodeJS.Platform = process.platform
): Promise<string | undefined> {
  if (platform === "darwin") return readComputerNameWithScutil()
  const name = hostname()
  return isLocalFolderComputerName(name) ? name : undefined
}

/** On macOS the name that people see isn't the one of the network. */
export async function readComputerNameWithScutil(
  run: RunCommand = runCommand
): Promise<string | undefined> {
  const output = await run(SCUTIL_PATH, ["--get", "ComputerName"], SCUTIL_TIMEOUT_MS).catch(
    () => ""
  )
  const name = output.trim()
  return isLocalFolderComputerName(name) ? name : undefined
}

/** It is shown beside folders, in one line: nothing in it may pass for something else. */
export function isLocalFolderComputerName(name: string): boolean {
  return name !== "" && name.length <= MAX_NAME_LENGTH && !/[\p{C}\p{Zl}\p{Zp}`]/u.test(name)
}

async function runCommand(
  path: string,
  args: readonly string[],
  timeoutMs: number
): Promise<string> {
  const { stdout } = await promisify(execFile)(path, args, { timeout: timeoutMs })
  return stdout
}
