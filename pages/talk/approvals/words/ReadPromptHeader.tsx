import { SivoForeignWords } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { lineClasses } from "./ApprovalPromptHeader.tsx"

export interface ReadPromptHeaderProps {
  readonly path: string
  /** Further files that the same answer is about. */
  readonly otherCount?: number
}

/** Asks whether a protected file may be read, and says for how long that holds. */
export function ReadPromptHeader({ path, otherCount = 0 }: ReadPromptHeaderProps) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt.read")
  const file = <SivoForeignWords dir="ltr">{path}</SivoForeignWords>
  const name = { path: () => file }
  return (
    <>
      {otherCount > 0
        ? t.rich("title_several", { ...name, count: otherCount })
        : t.rich("title", name)}
      <span className={lineClasses}>{t("grant")}</span>
    </>
  )
}
