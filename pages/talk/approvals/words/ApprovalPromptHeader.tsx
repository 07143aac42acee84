/*
 * Builds the question of a change prompt out of a summary. A single change becomes part of the
 * title itself; otherwise a general title stands above one line for each listed change. Lines for
 * the unlisted changes, for folders outside and for the bytes kept for undo follow where the
 * summary has them.
 */
import type { ApprovalSummary } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { useFormatFileSize, useTranslations } from "../../../base/i18n/index.ts"
import { ChangeLine } from "./ChangeLine.tsx"

export interface ApprovalPromptHeaderProps {
  readonly summary: Pick<
    ApprovalSummary,
    "changes" | "otherChanges" | "outsideFolderCount" | "keptBytes"
  >
}

/** Asks whether files may be changed, and says what becomes of them. */
export function ApprovalPromptHeader({ summary }: ApprovalPromptHeaderProps) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const formatFileSize = useFormatFileSize()
  const { changes, otherChanges, outsideFolderCount, keptBytes } = summary
  const [first, ...others] = changes
  // A change goes into the title only if it is the whole story. One listed change with an
  // otherChanges count of 2 gets "title_several", a line of its own and a line for the 2 others.
  // An empty list also ends in "title_several", with no change lines.
  const isOne = first !== undefined && others.length === 0 && otherChanges === null
  const only = isOne ? <ChangeLine change={first} /> : null
  return (
    <>
      {isOne ? t.rich("title", { change: () => only }) : t("title_several")}
      {!isOne &&
        changes.map((change, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- two lines may say the same
          <span key={index} className={lineClasses}>
            <ChangeLine change={change} />
          </span>
        ))}
      {otherChanges && (
        <span className={lineClasses}>{t("other_changes", { count: otherChanges.count })}</span>
      )}
      {outsideFolderCount > 0 && (
        <span className={lineClasses}>{t("outside_folders", { count: outsideFolderCount })}</span>
      )}
      {keptBytes !== undefined && (
        <span className={lineClasses}>
          {t("kept_for_undo", { size: formatFileSize(keptBytes) })}
        </span>
      )}
    </>
  )
}

/** Below the question, in the head of a card. */
export const lineClasses = "block pt-1 text-ui-sm font-regular"
