import { readFileSync } from "node:fs"
import { join } from "node:path"
import type { Session } from "#desktop-shell"
import { build } from "../../base/app/index.ts"

const scriptId = "quorvel-app-webmcp"

/** Has every document of a profile's views offer its WebMCP tools to us. Once is enough. */
export function registerAppViewWebMcpPreload(
  session: Pick<Session, "frameScripts" | "addFrameScript">,
  readScript = readBuiltScript
): void {
  if (session.frameScripts.some(({ id }) => id === scriptId)) return
  session.addFrameScript({ id: scriptId, source: readScript() })
}

const readBuiltScript = (): string =>
  readFileSync(join(build.bridgeFolder, "quorvelAppWebMcp.js"), "utf8")
