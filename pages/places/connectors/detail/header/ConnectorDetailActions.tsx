import { useMutation } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  IconTrash,
  IconTriangleWarning,
  IconXmark,
  PageLayout,
  toast,
  useSivoConfirmDialog
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  useDisconnect,
  invalidateConnectorLists,
  canDeleteConnector
} from "../../../../parts/connectors/index.ts"
import { useAuthenticatedSession, usePermission } from "../../../../service/account/index.ts"
import { useAppNavigationActions } from "../../../../service/navigation/index.ts"
import {
  procedureUtils,
  queryClient,
  removeQueryOnceUnobserved
} from "../../../../service/query/index.ts"

export interface ConnectorDetailActionsProps {
  readonly connector: Connector
  readonly displayName: string
}

/** Undefined when there is nothing that the user could do. */
export function useConnectorDetailActions({ connector, displayName }: ConnectorDetailActionsProps) {
  const t = useTranslations("Shared.connectors.detail")
  const { confirm } = useSivoConfirmDialog()
  const { mutateAsync: disconnect } = useDisconnect()
  const deleteConnector = useDeleteShownConnector(connector)
  const canDelete = useCanDelete(connector)
  const { connection_credentials: credentials } = connector
  const isShared = credentials.some(({ is_own }) => is_own === false)
  const canDisconnect =
    connector.computedInfo.hasCredentials && credentials.some(({ is_own }) => is_own !== false)
  if (!canDisconnect && !canDelete) return undefined

  const askToDisconnect = () =>
    confirm({
      title: t("disconnectConfirmTitle", { connector: displayName }),
      description: (
        <span className="flex items-start gap-2">
          <IconTriangleWarning
            aria-hidden
            size={16}
            className="mt-0.5 shrink-0 text-basic-orange"
          />
          {t(isShared ? "disconnectConfirmShared" : "disconnectConfirmDescription")}
        </span>
      ),
      confirm: {
        label: t("disconnectConfirmButton"),
        isDestructive: true,
        async onClick() {
          try {
            await disconnect({ integrationId: connector.id, integrationName: connector.name })
            toast.success(t("disconnected"))
          } catch {
            toast.error(t("disconnectFailed"))
          }
        }
      }
    })
  const askToDelete = () =>
    confirm({
      title: t("deleteConfirmTitle", { connector: displayName }),
      description: t(
        connector.visibility === "PRIVATE" ? "deleteConfirmDescription" : "deleteConfirmShared"
      ),
      confirm: {
        label: t("deleteConfirmButton"),
        isDestructive: true,
        async onClick() {
          try {
            await deleteConnector()
          } catch {
            toast.error(t("deleteFailed"))
          }
        }
      }
    })
  return (
    <PageLayout.Header.MenuActions>
      {canDisconnect && (
        <PageLayout.Header.MenuAction icon={IconXmark} onSelect={askToDisconnect}>
          {t("disconnect")}
        </PageLayout.Header.MenuAction>
      )}
      {canDelete && (
        <PageLayout.Header.MenuAction icon={IconTrash} isDestructive onSelect={askToDelete}>
          {t("delete")}
        </PageLayout.Header.MenuAction>
      )}
    </PageLayout.Header.MenuActions>
  )
}

function useCanDelete({ visibility, creator_id: creatorId }: Connector): boolean {
  const { user } = useAuthenticatedSession().session
  const [hasWorkspaceDeletePerm = false] = usePermission(["workspace", "delete_connector"])
  const [hasOrgDeletePerm = false] = usePermission(["organization", "delete_connector"])
  const isOwner = creatorId === user.id
  return canDeleteConnector({ visibility, isOwner, hasWorkspaceDeletePerm, hasOrgDeletePerm })
}

/** The page goes with it: to read it once more would only show that it is gone. */
function useDeleteShownConnector({ id: integrationId, name }: Connector): () => Promise<void> {
  const { replace } = useAppNavigationActions()
  const t = useTranslations("Shared.connectors.detail")
  const { connectorDetail, connectorTools, deleteConnector } = procedureUtils.integrations
  const { mutateAsync } = useMutation(deleteConnector.mutationOptions())
  return async () => {
    await mutateAsync({ integrationId })
    toast.success(t("deleted"))
    replace("/connections")
    removeQueryOnceUnobserved(queryClient, connectorDetail.queryKey({ connectorId: name }))
    removeQueryOnceUnobserved(queryClient, connectorTools.queryKey({ integrationId }))
    void invalidateConnectorLists()
  }
}
