import { useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Asks before what was written since the last save is gone. */
export function useAskToDiscard(): (discard: () => void) => void {
  const t = useTranslations("Skills.editor.discard")
  const { confirm } = useSivoConfirmDialog()
  return (discard) =>
    confirm({
      title: t("title"),
      description: t("description"),
      confirm: { label: t("confirm"), isDestructive: true, onClick: discard }
    })
}
