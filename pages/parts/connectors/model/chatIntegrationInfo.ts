/*
 * Turns a connector record into the smaller shape that chats and bots read. Names and descriptions
 * are resolved for one locale and stored as finished text, so another language needs another call.
 */
import type {
  AuthMethod,
  Connector,
  IntegrationVisibility
} from "#shared/records/connectors/Connector.ts"
import { getLocalizedConnectorDescription, getLocalizedConnectorName } from "./connectorTexts.ts"

/** What chats and bots need to know of a connector. */
export interface ChatIntegrationInfo {
  readonly id: string
  /** Empty without one. */
  readonly iconUrl: string
  /**
   * The record's raw name, the same in each language. It also decides isGithubInstallation;
   * displayName is only for showing.
   */
  readonly dbName: string
  readonly displayName: string
  readonly description: string
  readonly setupStatus: "ready" | "configuration-needed"
  readonly isIncompatibleWithOtherIndexableSources: boolean
  /**
   * This flag and the next are true or absent, never false.
   */
  readonly canReconnect?: true
  readonly isGithubInstallation?: true
  readonly templateRef?: string
  readonly visibility: IntegrationVisibility
  readonly supportedAuthMethods: readonly { readonly methodType: AuthMethod["method_type"] }[]
}

/** By name, connectors that pages treat in a way of their own. */
export const connectorsWithSpecialLogic = { githubApp: "github_app" } as const

export function toChatIntegrationInfo(integration: Connector, locale: string): ChatIntegrationInfo {
  const { id, icon_url, name, template_ref, visibility, computedInfo } = integration
  // Spreading false, undefined or an empty string adds no key. That is how the optional fields are
  // left out altogether, and why an empty template_ref gives no templateRef.
  return {
    id,
    iconUrl: icon_url ?? "",
    dbName: name,
    displayName: getLocalizedConnectorName(integration, locale),
    description: getLocalizedConnectorDescription(integration, locale),
    setupStatus: computedInfo.canCallConnector ? "ready" : "configuration-needed",
    isIncompatibleWithOtherIndexableSources: computedInfo.isIndexableConnector,
    ...(computedInfo.canReconnect && { canReconnect: true }),
    ...(name === connectorsWithSpecialLogic.githubApp && { isGithubInstallation: true }),
    ...(template_ref && { templateRef: template_ref }),
    visibility,
    supportedAuthMethods: integration.supported_auth_methods.map(({ method_type }) => ({
      methodType: method_type
    }))
  }
}
