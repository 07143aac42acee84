/*
 * Lets the user choose allow or ask for a connector's tools and saves the choice. ToolList
 * supplies the rows and a button that changes several at once, while the toggles here change one
 * tool at a time. Both paths end in save, which moves the section's status to saving and, once the
 * mutation settles, to saved or error for two seconds.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  SivoToggleGroup,
  SivoToggleGroupItem,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useUpdatePreferences } from "../../../../parts/connectors/index.ts"
import { useSaveStatus } from "../useSaveStatus.ts"
import { ToolList, type ToolChange } from "./ToolList.tsx"

const STATUS_MS = 2000

export function ConnectorToolPreferences({ connector }: { readonly connector: Connector }) {
  const t = useTranslations("Shared.connectors.detail.tools")
  const { mutate: updatePreferences } = useUpdatePreferences()
  const { status, begin, end } = useSaveStatus()
  const save = (changes: readonly ToolChange[]): void => {
    if (changes.length === 0) return
    begin()
    updatePreferences(
      { connectorId: connector.id, tools: [...changes] },
      {
        onSuccess: () => end("saved", STATUS_MS),
        onError() {
          end("error", STATUS_MS)
          toast.error(t("saveFailed"))
        }
      }
    )
  }
  return (
    <ToolList
      connector={connector}
      status={status}
      onChange={save}
      renderControl={({ rawName, permission, isAdminDisabled }) => (
        <SivoToggleGroup
          isDisabled={isAdminDisabled}
          value={isAdminDisabled ? "" : permission}
          onValueChange={(chosen) => {
            // Passes on the two permissions alone. Any other value the group reports, such as an
            // empty one, changes nothing.
            if (chosen === "allow" || chosen === "ask") {
              save([{ functionName: rawName, permission: chosen }])
            }
          }}
        >
          <SivoToggleGroupItem value="allow">{t("allow")}</SivoToggleGroupItem>
          <SivoToggleGroupItem value="ask">{t("ask")}</SivoToggleGroupItem>
        </SivoToggleGroup>
      )}
    />
  )
}
