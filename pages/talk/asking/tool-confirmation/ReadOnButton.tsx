import { useState } from "react"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ButtonCommand } from "./ButtonCommand.tsx"

/** Has the key that allows, for as long as the end of what would be allowed is out of sight. */
export function ReadOnButton({ onReadOn }: { readonly onReadOn: () => void }) {
  const t = useTranslations("Chat.tool_confirmation")
  const [button, setButton] = useState<HTMLElement | null>(null)
  return (
    <SivoButton ref={setButton} variant="ghost" size="2xs" onClick={onReadOn}>
      {t("read_on")}
      <ButtonCommand command={boundedCommands.approve} button={button} />
    </SivoButton>
  )
}
