import { browserRenderer } from "../../../parts/browser/index.ts"
import { gitRenderer } from "../../../parts/git/index.ts"
import type { ModuleRenderer } from "../../../parts/panels/index.ts"
import { terminalRenderer } from "../../../parts/terminals/index.ts"
import { filesRenderer } from "../../../parts/workspace-files/index.ts"

/** What people open beside a session of this machine, in the order in which it is offered. */
export const sessionModules: readonly ModuleRenderer[] = [
  filesRenderer,
  gitRenderer,
  browserRenderer,
  terminalRenderer
]
