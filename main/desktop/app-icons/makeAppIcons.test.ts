/*
 * Follows icon loading through a failure, a second try and a path of the wrong platform.
 */
import { expect, it, vi } from "vitest"
import { makeAppIcons } from "./makeAppIcons.ts"

const chat = "/Applications/Chat.app"

it("reads each program's icon once, and tries again where there was none", async () => {
  // One answer for each read that is expected; a third read would find none.
  const answers = [Promise.reject(new Error("busy")), Promise.resolve("data:chat")]
  const readProgramIcon = vi.fn(() => answers.shift()!)
  const { iconsByPath, loadAppIcon } = makeAppIcons({ readProgramIcon }, "darwin")
  loadAppIcon(null)
  loadAppIcon(chat)
  loadAppIcon(chat)
  expect(readProgramIcon).toHaveBeenCalledExactlyOnceWith(chat, 64)
  // The entry is set before the read begins, which is why the second call did nothing.
  expect(iconsByPath.get(chat)).toBeNull()
  await vi.waitFor(() => expect(iconsByPath.size).toBe(0))
  loadAppIcon(chat)
  await vi.waitFor(() => expect(iconsByPath.get(chat)).toBe("data:chat"))
  // Not a program path on darwin, so the entry goes again without a read.
  loadAppIcon(String.raw`C:\chat.exe`)
  await vi.waitFor(() => expect([...iconsByPath.keys()]).toEqual([chat]))
})
