import { READ_SCOPES } from "#shared/desktop/files-layer/readScopes.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChoiceChips } from "../menu/ChoiceChips.tsx"
import type { ReadScopeChoice } from "./useReadScope.ts"

const { authorizedFolders } = READ_SCOPES

/** How far the assistant reads in a chat: as the settings say, or no further than the shared folders. */
export function ReadScopeChips({ ofSettings, isNarrowed, narrow }: ReadScopeChoice) {
  const t = useTranslations("Chat.chat_input.local_folder.read_scope")
  const scope = isNarrowed ? authorizedFolders : ofSettings
  return (
    <ChoiceChips
      name={t("name")}
      choices={Array.from(new Set([authorizedFolders, ofSettings]), (id) => ({
        id,
        label: t(`names.${id}`)
      }))}
      value={scope}
      description={t(`descriptions.${scope}`)}
      onSelect={(chosen) => narrow(chosen === authorizedFolders)}
    />
  )
}
