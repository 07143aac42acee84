/*
 * Sets up the surroundings for examples of the local plugin pages: answers for the account's
 * service, a host that keeps plugins in memory, and navigation that reports moves to onMove. The
 * pages reach the host through the code procedures context, as its procedures are what the
 * provider hands down.
 */
import { useState, type ReactNode } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { answerService } from "../../../../service/account/examples/answerService.ts"
import { aSession } from "../../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import { CodeProceduresContext } from "../../../../service/code-procedures/index.ts"
import { ExampleNavigation } from "../../../../service/navigation/examples/ExampleNavigation.tsx"
import { createExampleHost, type ExampleHost } from "./createExampleHost.ts"

export interface ExampleLocalPluginsProps extends ExampleHost {
  /** Of the account. */
  readonly connectors?: readonly Connector[]
  /** Hears where the pages lead. They stay all the same. */
  readonly onMove?: (href: string) => void
  readonly children: ReactNode
}

const stay = () => {}

/** What stands around the pages of local plugins, with a machine that keeps some. */
export function ExampleLocalPlugins({
  connectors,
  onMove = stay,
  children,
  ...host
}: ExampleLocalPluginsProps) {
  // The initializer runs in the first render, before the children mount, so their first reads find
  // the answers in place. The host also keeps its switched plugins across renders; changed props
  // don't reach it until a new mount.
  const [procedures] = useState(() => {
    answerService({
      "integrations.connectorIntegrationsWithCredentialStatus": () => connectors ?? [],
      "user.session": () => aSession()
    })
    return createExampleHost(host)
  })
  return (
    <ExampleNavigation pathname="/code/plugins" onMove={onMove}>
      <CodeProceduresContext value={procedures}>
        <ExampleAccount>{children}</ExampleAccount>
      </CodeProceduresContext>
    </ExampleNavigation>
  )
}
