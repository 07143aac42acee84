/*
 * Finds the one mark that a session gets and draws it. The hook reduces the session's state to a
 * name, or to null where there is nothing to tell, and the component turns that name into a
 * labelled icon, a loader or a dot. They are apart so that a caller can also use the name by
 * itself, as the hover card does for its text.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  cn,
  IconCheck,
  IconCircleQuestion,
  IconCircleXmark,
  IconLock,
  IconMsgDotted,
  IconRepeat3,
  IconShieldCheck,
  sidebarMenuVariants,
  SivoLoader,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getResolvedSessionStatus,
  getSessionRowIndicator,
  useIsSessionHeldUnseen,
  useIsUnseenEnabled,
  type SessionRowIndicator
} from "../../../coding/session-lists/index.ts"

/** What a row's gutter says: what there is to know, or else how the session has ended. */
export type SessionMarkName =
  | Exclude<SessionRowIndicator, object>
  | "locked"
  | "completed"
  | "failed"
  | null

export function useSessionMark(session: CodeSession, isSelected: boolean): SessionMarkName {
  const indicator = getSessionRowIndicator({
    session,
    isSelected,
    isUnseenEnabled: useIsUnseenEnabled(),
    isHeldUnseen: useIsSessionHeldUnseen(session.id)
  })
  // Some indicators are objects that carry more than a name. Their type is enough for a mark.
  if (typeof indicator === "object") return indicator.type
  if (indicator) return indicator
  // An indicator goes before the outcome: a session that failed but has something to point out
  // shows the latter. Any status besides completed and failed gives no mark.
  const status = getResolvedSessionStatus(session)
  return status === "completed" || status === "failed" ? status : null
}

/**
 * The marks that are plain icons. The three taken out are handled in SessionMark before the table
 * is read, and a new name without an icon fails to compile.
 */
type IconMark = Exclude<SessionMarkName, "activity" | "unseen" | null>

const icons: Readonly<Record<IconMark, readonly [icon: IconComponent, className?: string]>> = {
  locked: [IconLock],
  approval: [IconShieldCheck, "text-warning"],
  question: [IconCircleQuestion, "text-warning"],
  awaiting_answer: [IconMsgDotted],
  loop: [IconRepeat3],
  completed: [IconCheck],
  failed: [IconCircleXmark, "text-danger"]
}

export function SessionMark({ mark }: { readonly mark: SessionMarkName }) {
  const t = useTranslations("Code.left_panel.marks")
  if (mark === null) return null
  const label = t(mark)
  if (mark === "activity") return <SivoLoader size="xs" aria-label={label} />
  if (mark === "unseen") {
    return <span role="img" aria-label={label} className={sidebarMenuVariants().unreadDot()} />
  }
  // For completed the tuple has no second entry, so className is undefined and the icon keeps the
  // colour around it.
  const [Icon, className] = icons[mark]
  return <Icon size={16} role="img" aria-label={label} className={cn(className)} />
}
