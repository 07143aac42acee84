import { useState } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type {
  ConnectorPreferences,
  ConnectorPreferencesUpdate,
  ConnectorTool
} from "#shared/service/connectors.ts"
import { withPreferences } from "#shared/service/withPreferences.ts"
import { aClientEnv } from "../../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../../service/account/examples/answerService.ts"
import { aSession } from "../../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../../service/navigation/index.ts"
import { withDefault } from "../connections/useCredentialsMutations.ts"
import { ConnectorDetailContent } from "../ConnectorDetailContent.tsx"
import { ConnectorPage } from "../ConnectorPage.tsx"
import { UnifiedConnectorDetail } from "../UnifiedConnectorDetail.tsx"

interface ConnectorService {
  readonly connector: Connector
  readonly tools?: readonly ConnectorTool[]
  /** Runs before each change, and may refuse it. */
  readonly onChange?: (() => unknown) | undefined
}

interface OfCredential {
  readonly credentialName: string
}

/** A service that keeps one connector. Gives the calls, in their order. */
export function answerConnector({
  connector: first,
  tools = [],
  onChange = () => {}
}: ConnectorService): readonly string[] {
  let connector = first
  let preferences: ConnectorPreferences = {}
  const changing =
    <Input,>(change: (input: Input) => Connector) =>
    async (input: Input) => {
      await onChange()
      connector = change(input)
    }
  return answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({
      chatTabEnabled: { value: true },
      codeTabEnabled: { value: false },
      workTabEnabled: { value: true },
      workAccessEnabled: { value: true },
      botsEnabled: { value: false }
    }),
    "chatWork.isMigrated": () => false,
    "permission.check": () => true,
    "integrations.connectorDetail": () => connector,
    "integrations.connectorTools": () => tools,
    "integrations.connectorPreferences": () => preferences,
    "integrations.updateConnectorPreferences": changing((update: ConnectorPreferencesUpdate) => {
      preferences = withPreferences(preferences, update)
      const isOff = preferences[update.connectorId]?.isEnabled === false
      const { blockedBy: _, ...computedInfo } = connector.computedInfo
      return {
        ...connector,
        computedInfo: isOff ? { ...computedInfo, blockedBy: "user" } : computedInfo
      }
    }),
    "integrations.setDefaultCredential": changing(({ credentialName }: OfCredential) =>
      withDefault(connector, credentialName)
    ),
    "integrations.renameCredential": changing(
      ({ credentialName, title }: OfCredential & { readonly title: string }) => {
        const credentials = connector.connection_credentials
        const index = credentials.findIndex(({ name }) => name === credentialName)
        const renamed = { ...credentials[index]!, title }
        return { ...connector, connection_credentials: credentials.with(index, renamed) }
      }
    ),
    "integrations.shareConnectorToOrganization": changing(() => ({
      ...connector,
      visibility: "ORG"
    })),
    "integrations.unshareConnectorFromOrganization": changing(() => ({
      ...connector,
      visibility: "PRIVATE"
    }))
  })
}

interface ExampleConnectorProps {
  readonly name: string
  readonly isUnified?: boolean
}

/** The page of a connector. It leads nowhere but to other addresses. */
export function ExampleConnector({ name, isUnified = true }: ExampleConnectorProps) {
  const [{ store, actions }] = useState(() => {
    const store = createAppNavigationLocationStore({
      pathname: `/connections/${name}`,
      queryString: ""
    })
    const go = (href: string): void => {
      const [pathname = "", queryString = ""] = href.split("?")
      store.setState({ pathname, queryString })
    }
    const movement = { push: go, replace: go, prefetch: () => {} }
    return { store, actions: { ...movement, ...createAppLinks(movement) } }
  })
  return (
    <ExampleAccount>
      <AppNavigationProvider store={store} actions={actions}>
        <ConnectorPage
          connectorName={name}
          Screen={isUnified ? UnifiedConnectorDetail : ConnectorDetailContent}
        />
      </AppNavigationProvider>
    </ExampleAccount>
  )
}
