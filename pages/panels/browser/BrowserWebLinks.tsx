import { useMemo, type ReactNode } from "react"
import { browserModule, type OskaModuleScope } from "#shared/desktop/modules/index.ts"
import { ScopedWebLinkOpenerContext, type ScopedWebLinkOpener } from "../../parts/links/index.ts"
import { useModuleCommandHost, type ModuleCommandHost } from "../dock/index.ts"
import { browserRenderer, openBeside } from "./browserRenderer.tsx"

const command = { moduleId: browserModule.id, commandId: "open" }

export interface BrowserWebLinksProps {
  readonly scope: OskaModuleScope
  /** False where the dock has no browser. */
  readonly isOffered: boolean
  readonly children: ReactNode
}

/** Lets web links below it open beside the conversation, where the user wants that. Stands in a dock. */
export function BrowserWebLinks({ scope, isOffered, children }: BrowserWebLinksProps) {
  const hostOf = useModuleCommandHost(scope)
  const opener = useMemo(
    (): ScopedWebLinkOpener => async (url) => {
      const host = hostOf(browserRenderer) as ModuleCommandHost<typeof browserModule>
      const { type } = await openBeside({ url }, host)
      return { _tag: type === "completed" ? "Opened" : "Fallback", command }
    },
    [hostOf]
  )
  return (
    <ScopedWebLinkOpenerContext value={isOffered ? opener : null}>
      {children}
    </ScopedWebLinkOpenerContext>
  )
}
