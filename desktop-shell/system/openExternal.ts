import { startOpener, type Command } from "./startOpener.ts"
import { systemProgram } from "./systemProgram.ts"

/** Hands an address to the program that the user has for it. Fails when the system has none. */
export const openExternal = async (url: string): Promise<void> =>
  startOpener(commandFor(readAddress(url)))

/** An address of a file would start a program, and so would a Windows path, which reads as one. */
function readAddress(url: string): string {
  const { protocol, href } = new URL(url)
  if (protocol === "file:" || /^\w:$/.test(protocol)) throw new Error("Only links open outside")
  return href
}

/** No shell reads the address anywhere: it may hold what a shell would run. */
function commandFor(address: string): Command {
  if (process.platform === "darwin") return ["/usr/bin/open", address]
  if (process.platform !== "win32") return ["xdg-open", address]
  return [systemProgram("rundll32.exe"), "url.dll,FileProtocolHandler", address]
}
