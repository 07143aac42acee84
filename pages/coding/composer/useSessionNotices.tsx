/*
 * Builds the two notices above the composer's field from the state of the session.
 */
import { SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { ChatInputNotice } from "../../talk/composer/index.ts"
import type { TakenBackMessage } from "./set-aside/useTakenBackMessage.ts"

/** Above the field: that a message is being changed, or the conversation summed up. */
export function useSessionNotices(
  takenBack: TakenBackMessage,
  isCompacting: boolean
): readonly ChatInputNotice[] {
  const t = useTranslations("Code.composer")
  // Both entries are in the list at all times, and active decides whether each applies. The first
  // has two wordings: one for a rewound message, and one for a queued message that also tells how
  // many files were kept.
  return [
    {
      id: "taken-back",
      type: "card-subtle",
      active: takenBack.message !== null,
      element: (
        <>
          <span className="min-w-0 flex-1">
            {takenBack.isRewound
              ? t("rewind.editing")
              : t("queue.editing", { files: takenBack.keptFileCount })}
          </span>
          <SivoButton variant="ghost" size="sm" onClick={takenBack.cancel}>
            {t("leave_unchanged")}
          </SivoButton>
        </>
      )
    },
    { id: "compacting", type: "subtle", active: isCompacting, element: t("compact.running") }
  ]
}
