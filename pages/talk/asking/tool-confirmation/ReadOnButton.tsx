import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CommandButton } from "../CommandButton.tsx"

/** Has the key that allows, for as long as the end of what would be allowed is out of sight. */
export function ReadOnButton({ onReadOn }: { readonly onReadOn: () => void }) {
  const t = useTranslations("Chat.tool_confirmation")
  return (
    <CommandButton command={boundedCommands.approve} variant="ghost" size="2xs" onClick={onReadOn}>
      {t("read_on")}
    </CommandButton>
  )
}
