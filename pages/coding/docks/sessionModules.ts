import { browserRenderer } from "../../panels/browser/index.ts"
import type { ModuleRenderer } from "../../panels/dock/index.ts"
import { gitRenderer } from "../../panels/git/index.ts"
import { terminalRenderer } from "../../panels/terminals/index.ts"
import { filesRenderer } from "../../panels/workspace-files/index.ts"

/** What people open beside a session of this machine, in the order in which it is offered. */
export const sessionModules: readonly ModuleRenderer[] = [
  filesRenderer,
  gitRenderer,
  browserRenderer,
  terminalRenderer
]
