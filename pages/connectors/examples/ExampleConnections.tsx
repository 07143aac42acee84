/*
 * Surrounds the pages of connectors with what they need to run as examples: an account, key
 * bindings, navigation and prepared answers of the service. All of it is set up once, before the
 * children render for the first time. Navigation only writes to a store made here, so the address
 * of the browser stays as it is.
 */
import type { Connector } from "#shared/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/connectors/StoreIntegration.ts"
import { useState, type ReactNode } from "react"
import { aClientEnv } from "../../account/examples/aClientEnv.ts"
import { answerService } from "../../account/examples/answerService.ts"
import { aSession } from "../../account/examples/aSession.ts"
import { ExampleAccount } from "../../account/examples/ExampleAccount.tsx"
import { SivoKeybindingProvider } from "../../keybindings/index.ts"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../navigation/index.ts"

/**
 * Left out, `connectors` and `templates` are answered with empty lists, which shows the pages in
 * their empty state.
 */
export interface ExampleConnectionsProps {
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
  // The initializer runs for the first render alone, and the answers have to be in place before a
  // child asks for them. Props that change later therefore have no effect, except `children`;
  // another example needs a new mount, such as by another `key`.
  const [{ store, actions }] = useState(() => {
    const { organization } = aSession()
    // Replaces the flags of the example organization and leaves its other fields as they are.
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
    // Splits an address at the question mark: "/connections?q=a" gives the pathname "/connections"
    // and the query string "q=a". Without a question mark the query string becomes empty, so the
    // former one does not linger.
    const go = (href: string): void => {
      const [pathname = "", queryString = ""] = href.split("?")
      store.setState({ pathname, queryString })
    }
    // Push and replace do the same, as the store holds just the present address and no history.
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
