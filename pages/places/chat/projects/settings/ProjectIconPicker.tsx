import { useMemo } from "react"
import { buildCustomEmojiImageUrl } from "#shared/records/custom-emoji/index.ts"
import { prepareCustomCategories, SivoEmojiPicker } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { getIndexedCustomEmojis, useCustomEmojiCatalog } from "../../../../parts/markdown/index.ts"

export interface ProjectIconPickerProps {
  readonly onPick: (icon: string) => void
}

/** All emojis, with those of the workspace first. */
export function ProjectIconPicker({ onPick }: ProjectIconPickerProps) {
  const t = useTranslations("Projects.settings")
  const { emojis, workspaceId } = useCustomEmojiCatalog()
  const preparedCustom = useMemo(() => {
    if (!emojis || !workspaceId) return undefined
    const custom = getIndexedCustomEmojis(emojis).map(({ item }) => ({
      shortcode: item.shortcode,
      label: item.description ?? item.shortcode,
      imageUrl: buildCustomEmojiImageUrl(workspaceId, item.asset)
    }))
    if (custom.length === 0) return undefined
    return prepareCustomCategories([
      { id: "workspace", label: t("workspace_emojis"), emojis: custom }
    ])
  }, [emojis, workspaceId, t])
  return (
    <SivoEmojiPicker preparedCustom={preparedCustom} onEmojiSelect={({ emoji }) => onPick(emoji)} />
  )
}
