import { useMutation, useMutationState } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { SivoSwitch } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { useSaveStatus } from "../useSaveStatus.ts"
import { ToolList, type ToolChange } from "./ToolList.tsx"

const { connectorPreferences, saveFunctionPermissions } = procedureUtils.integrations
const STATUS_MS = 2000

interface FunctionPermissions {
  readonly permissions: readonly ToolChange[]
}

/** For organizations without the unified page. */
export function ConnectorPreferencesTab({ connector }: { readonly connector: Connector }) {
  const { id: integrationId, name: integrationName } = connector
  const t = useTranslations("Shared.connectors.detail.tools")
  const { status, begin, end } = useSaveStatus()
  const { mutate: savePermissions } = useMutation(
    saveFunctionPermissions.mutationOptions({
      scope: { id: "function-permissions" },
      onMutate: begin,
      // Until then the switches stand where they were put.
      onSuccess: () => queryClient.invalidateQueries(connectorPreferences.queryFilter()),
      onSettled: (_answer, error) => end(error ? "error" : "saved", STATUS_MS)
    })
  )
  const save = (changes: readonly ToolChange[]): void => {
    if (!integrationId || changes.length === 0) return
    savePermissions({
      permissions: changes.map((change) => ({ integrationId, integrationName, ...change }))
    })
  }
  const onTheirWay = useMutationState({
    filters: { mutationKey: saveFunctionPermissions.mutationKey(), status: "pending" },
    select: ({ state }) => (state.variables as FunctionPermissions).permissions
  })
  const chosen = new Map(
    onTheirWay.flat().map(({ functionName, permission }) => [functionName, permission])
  )
  return (
    <ToolList
      isTitleHidden
      connector={connector}
      status={status}
      onChange={save}
      renderControl={({ rawName, permission, isAdminDisabled }) => {
        const isAlwaysAllowed = (chosen.get(rawName) ?? permission) === "allow"
        return (
          <label className="flex items-center gap-2 text-ui-sm text-muted">
            {t("alwaysAllow")}
            <SivoSwitch
              isDisabled={isAdminDisabled}
              checked={isAlwaysAllowed && !isAdminDisabled}
              onCheckedChange={(isAllowed) =>
                save([{ functionName: rawName, permission: isAllowed ? "allow" : "ask" }])
              }
            />
          </label>
        )
      }}
    />
  )
}
