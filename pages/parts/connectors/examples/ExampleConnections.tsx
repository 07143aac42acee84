/*
 * Surrounds example pages with an account, key bindings, navigation and a service that gives
 * prepared answers. The props are turned into answers and a starting address on mount. From then
 * on, links and actions change only the location store, which the navigation provider hands to the
 * children.
 */
import { useState, type ReactNode } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"

export interface ExampleConnectionsProps {
  /**
   * Absent connectors or templates are answered with an empty list.
   */
  readonly connectors?: readonly Connector[]
  readonly templates?: readonly StoreIntegration[]
  /** The organization has the new pages. */
  readonly isUnified?: boolean
  /** Of the address, without the question mark. */
  readonly queryString?: string
  /** Makes a connector of a template. Without it the service refuses. */
  readonly add?: (input: unknown) => Connector
  readonly children: ReactNode
}

/** What stands around the pages of connectors. They lead nowhere but to other addresses. */
export function ExampleConnections({
  connectors,
  templates,
  isUnified = false,
  queryString = "",
  add,
  children
}: ExampleConnectionsProps) {
  // The initializer registers the answers before the children render and can ask for them. It does
  // not run again on later renders, so changed props have no effect until a new mount.
  const [{ store, actions }] = useState(() => {
    // The flags are put into a copy of the sample organization, which keeps its other fields.
    const { organization } = aSession()
    const featureFlags = { connections_unified_page: isUnified }
    answerService({
      "user.session": () => aSession({ organization: { ...organization, featureFlags } }),
      "client.env": () => aClientEnv(),
      "integrations.connectorIntegrationsWithCredentialStatus": () => connectors ?? [],
      "integrations.storeIntegrations": () => templates ?? [],
      "integrations.connectorPreferences": () => ({}),
      ...(add && { "integrations.addStoreIntegration": add }),
      "integrations.connectWithoutAuth": () => null
    })
    const store = createAppNavigationLocationStore({ pathname: "/connections", queryString })
    // "/connections?connector=mail" becomes the pathname "/connections" and the query string
    // "connector=mail". Without a question mark the query string is emptied, so the previous one
    // does not linger.
    const go = (href: string): void => {
      const [pathname = "", queryString = ""] = href.split("?")
      store.setState({ pathname, queryString })
    }
    // Push and replace do the same, as the store holds just the current address and no history.
    const movement = { push: go, replace: go, prefetch: () => {} }
    return { store, actions: { ...movement, ...createAppLinks(movement) } }
  })
  return (
    <ExampleAccount>
      <SivoKeybindingProvider>
        <AppNavigationProvider store={store} actions={actions}>
          {children}
        </AppNavigationProvider>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
}
