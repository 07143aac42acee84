/*
 * Lists a connector's credentials and connects each row to what can be done with it. The
 * credentials are first put into a steady order, then counted by scope, and each is turned into
 * the plain props of a `ConnectionRow`. Deleting, renaming and setting the default go through
 * `useCredentialsMutations`, while adding, connecting, signing in again and editing are left to
 * `connections`. Without credentials, a card with a button to connect stands in for the list.
 */
import { usesAuthorizationCode } from "#shared/records/connectors/authFlow.ts"
import type { ConnectionCredential, Connector } from "#shared/records/connectors/Connector.ts"
import {
  IconPlus,
  SivoButton,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction,
  SivoListGroup,
  SivoTooltipProvider
} from "../../../../base/design-system/index.ts"
import { useFormatter, useNow, useTranslations } from "../../../../base/i18n/index.ts"
import { DetailSection } from "../DetailSection.tsx"
import type { Connections } from "../useConnections.tsx"
import { buildCredentialReconnectHandler } from "./buildCredentialReconnectHandler.ts"
import { ConnectionRow } from "./ConnectionRow.tsx"
import { useGetCredentialTitle, useGetScopeOriginLabel } from "./credentialLabels.ts"
import { useOrderedCredentials } from "./credentialOrder.ts"
import { useCountByScope } from "./useCountByScope.ts"
import { useCredentialsMutations } from "./useCredentialsMutations.ts"

export interface ConnectorConnectionsSectionProps {
  readonly connector: Connector
  /**
   * `add` may be missing, and then there is no button beside the title. The empty card uses
   * `connect` instead.
   */
  readonly connections: Connections
  readonly isTitleHidden?: boolean
}

/** The credentials with which the assistant uses a connector. */
export function ConnectorConnectionsSection({
  connector,
  connections,
  isTitleHidden
}: ConnectorConnectionsSectionProps) {
  const t = useTranslations("Shared.connectors.credentials")
  const getTitle = useGetCredentialTitle()
  const getScopeOriginLabel = useGetScopeOriginLabel()
  const getLastChecked = useGetLastChecked()
  // The id is passed along so that the order is worked out anew when the same component goes on to
  // show another connector.
  const credentials = useOrderedCredentials(connector.connection_credentials, connector.id)
  // With two credentials of scope User and one of Org, the User rows get false for `isOnlyInScope`
  // and the Org row gets true. The Org row still asks the question for shared ones when it is
  // deleted, as that is checked first.
  const countByScope = useCountByScope(credentials)
  // Its `status` follows only the choice of a default. A deletion or a renaming shows in its own
  // row, through `deletingName` and `renamingName`.
  const mutations = useCredentialsMutations(connector)
  const labels = {
    default: t("default"),
    reconnect: t("reconnect"),
    valid: t("valid"),
    needsAttention: t("needsAttention")
  }
  return (
    <DetailSection
      title={t("title")}
      isTitleHidden={isTitleHidden}
      status={mutations.status}
      action={
        credentials.length > 0 &&
        connections.add && (
          <SivoButton size="sm" variant="secondary" icon={IconPlus} onClick={connections.add}>
            {t("addAnother")}
          </SivoButton>
        )
      }
    >
      {credentials.length === 0 ? (
        <SivoEmptyStateCard title={t("empty")} description={t("emptyDescription")}>
          <SivoEmptyStateCardAction onClick={connections.connect}>
            {t("connect")}
          </SivoEmptyStateCardAction>
        </SivoEmptyStateCard>
      ) : (
        <SivoTooltipProvider>
          <SivoListGroup>
            {credentials.map((credential) => {
              const { name, scope, is_default: isDefault, is_refused: isRefused } = credential
              // Who shares one keeps it, for everybody.
              const isOwn = credential.is_own ?? scope === "User"
              // Wider than `isOwn`: when `is_own` is not given, a credential of scope Org cannot
              // be deleted or renamed here, yet it may be renewed. Only an explicit false rules
              // that out, or a type of "none", which has nothing to renew.
              const canRenew =
                credential.is_own !== false && credential.authentication_type !== "none"
              return (
                <ConnectionRow
                  key={name}
                  displayName={getTitle(credential)}
                  isDefault={isDefault}
                  tone={isRefused ? "needsAttention" : "valid"}
                  secondaryLabel={getScopeOriginLabel(scope)}
                  lastCheckedTooltip={getLastChecked(credential)}
                  isShared={scope !== "User"}
                  isOnlyInScope={countByScope.get(scope) === 1}
                  isDeletePending={mutations.deletingName === name}
                  isRenaming={mutations.renamingName === name}
                  labels={labels}
                  onDelete={isOwn ? () => mutations.deleteCredential(name) : undefined}
                  onSetDefault={() => mutations.setDefault(name)}
                  onRename={isOwn ? (title) => mutations.rename(name, title) : undefined}
                  onReconnect={
                    canRenew
                      ? buildCredentialReconnectHandler({
                          connectorId: connector.id,
                          credential,
                          usesAuthorizationCodeFlow:
                            connector.supported_auth_methods.some(usesAuthorizationCode),
                          // The handler is called with the connector's id and the credential's
                          // name, but `signInAgain` wants the whole credential, so both arguments
                          // are dropped and the one from this row is used.
                          onOAuthReconnect: () => connections.signInAgain(credential),
                          onEditCredential: connections.edit
                        })
                      : undefined
                  }
                />
              )
            })}
          </SivoListGroup>
        </SivoTooltipProvider>
      )}
    </DetailSection>
  )
}

function useGetLastChecked(): (credential: ConnectionCredential) => string {
  const t = useTranslations("Shared.connectors.credentials")
  const format = useFormatter()
  // Moves on once a minute, so that a text such as "5 minutes ago" does not stand still while the
  // page is open.
  const now = useNow({ updateInterval: 60_000 })
  // A credential without a time of checking gets a text of its own, as there is no date to format.
  return ({ checked_at: checkedAt }) =>
    checkedAt === undefined
      ? t("neverChecked")
      : t("lastChecked", { when: format.relativeTime(new Date(checkedAt), now) })
}
