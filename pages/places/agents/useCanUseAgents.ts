import { useAppSettings, useSession } from "../../service/account/index.ts"

/** Whether the user may let agents from the catalogue work in code sessions. */
export function useCanUseAgents(): boolean {
  const session = useSession()?.session
  const { codeTabEnabled, oskaCodeWebEnabled } = useAppSettings()
  const hasCatalog = session?.organization.featureFlags["agents_catalog"] === true
  return hasCatalog && codeTabEnabled.value && oskaCodeWebEnabled.value
}
