/*
 * Draws the place of the shown version among all versions, between a button back and one forward.
 * The message itself names its neighbours, so no version number is computed here; useShowVersion
 * does the switching and tells when one is under way.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { IconChevronLeftSm, IconChevronRightSm } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { MessageAction } from "../MessageAction.tsx"
import { MessageInteractionSection } from "../MessageInteractionContainer.tsx"
import { useShowVersion } from "./useShowVersion.ts"

export interface VersionSwitchProps {
  readonly message: ChatMessage
  readonly isDisabled: boolean
}

/** Leads to the other versions of a message, if it has any. */
export function VersionSwitch({ message, isDisabled }: VersionSwitchProps) {
  const t = useTranslations("Chat.message_bar")
  const { isPending, showVersion } = useShowVersion(message)
  const { version, versionCount, prevVersion, nextVersion } = message
  // Stands after the hooks, which React needs in the same order at every render, even when the
  // count grows to 2 later.
  if (versionCount < 2) return null
  // At version 1 of 2, prevVersion is null and disables the left button, while the right one calls
  // showVersion(2).
  const step = (target: number | null) => ({
    isDisabled: isDisabled || isPending || target === null,
    onClick: () => target !== null && showVersion(target)
  })
  return (
    <MessageInteractionSection className="gap-0">
      <MessageAction
        icon={IconChevronLeftSm}
        label={t("previous_version")}
        {...step(prevVersion)}
      />
      <span className="text-ui-xs text-subtle">{t("version", { version, versionCount })}</span>
      <MessageAction icon={IconChevronRightSm} label={t("next_version")} {...step(nextVersion)} />
    </MessageInteractionSection>
  )
}
