/*
 * Tells what became of an inbox item, in words and as a tone. `outcomeOf` goes by the status first
 * and leaves answered items to `answeredWords`, which goes by the kind and calls the helpers for
 * questions, approvals and hires. What is still open gives no words, a neutral tone and no hire
 * outcome.
 */
import {
  HIRE_CHOICES,
  PLUGIN_CHOICES,
  type InboxAnswer,
  type InboxItem,
  type InboxItemOf
} from "#shared/records/bots/InboxItem.ts"
import { browserGrantSiteOf, computerAskWords, plain, type Approval } from "./browserSteps.ts"
import type { AskTexts } from "./useAskTexts.ts"

/** Plain and emphasised words, in their order. */
export type OutcomeWords = readonly (string | { readonly strong: string })[]

/** What became of an item. Nothing as long as it is open. */
export function outcomeOf(item: InboxItem, t: AskTexts): OutcomeWords {
  switch (item.status) {
    case "answered":
      return answeredWords(item, t)
    case "dismissed": {
      if (item.kind === "question" && item.computerAsk) {
        return [computerAskWords(item.computerAsk, t).returned]
      }
      // A dismissed approval may still carry a refusal, and then reads as declined.
      const isDenied = item.kind === "approval" && item.decision === "deny"
      return [t(isDenied ? "outcome.declined" : "outcome.dismissed")]
    }
    case "closed":
      return [closedOutcome(item.closedReason ?? "", t)]
    default:
      return []
  }
}

function answeredWords(item: InboxItem, t: AskTexts): OutcomeWords {
  switch (item.kind) {
    case "question":
      if (item.computerAsk) {
        return [computerAskWords(item.computerAsk, t).settled]
      }
      return item.answer ? questionOutcome(item.answer, t) : [t("outcome.answered")]
    case "approval": {
      const { decision, denialReason } = item
      // An answered approval without a stored decision reads as allowed. `outcomeToneOf` agrees:
      // there, only "deny" makes an answered approval neutral.
      const words = decisionLabel(item, decision ?? "allow", t)
      return denialReason
        ? [words, " · ", { strong: t("outcome.quoted", { words: denialReason }) }]
        : [words]
    }
    case "hire": {
      const outcome = hireOutcome(item)
      // `hireOutcome` gives null only for an open item, and this one is answered, so the fallback
      // just satisfies the type.
      return [t(`outcome.${outcome === "declined" ? "let_go" : (outcome ?? "answered")}`)]
    }
    case "plugin":
      // Any choice but discarding counts as saved, as it does for the tone.
      return [
        t(item.answer?.choice === PLUGIN_CHOICES.discard ? "outcome.discarded" : "outcome.saved")
      ]
    case "connect":
      return [t("outcome.connected")]
    case "project":
      return [t("outcome.made")]
    case "notice":
      return [t("outcome.read")]
    default:
      return [t("outcome.answered")]
  }
}

export function questionOutcome(answer: InboxAnswer, t: AskTexts): OutcomeWords {
  const { choice, text, answers } = answer
  const [first, ...others] = answers ?? []
  // With several answers, the first speaks for all and the rest are counted: three answers that
  // begin with "Blue" give the words for "Blue" and a count of 2. The outer `choice` and `text`
  // are then ignored.
  if (first) {
    const words = questionOutcome(first, t)
    return others.length > 0
      ? [...words, t("outcome.more_answers", { count: others.length })]
      : words
  }
  // A choice with a remark shows both, as in "Blue — the dark one". An empty choice falls through
  // to the text.
  if (choice) return [t("outcome.chose"), { strong: text ? `${choice} — ${text}` : choice }]
  return text
    ? [t("outcome.wrote"), { strong: t("outcome.quoted", { words: text }) }]
    : [t("outcome.answered")]
}

/** What the service says where it has no sentence. */
const MACHINE_REASONS = {
  expired: "expired",
  cancelled: "cancelled",
  canceled: "cancelled",
  superseded: "replaced",
  answered_elsewhere: "answered_elsewhere",
  bot_ended: "bot_ended",
  archived: "bot_ended"
} as const

export function closedOutcome(reason: string, t: AskTexts): string {
  // The ending goes before the lookup, so "expired." still finds its entry. Case counts: "Expired"
  // is passed on as a sentence.
  const words = withoutEnd(reason)
  if (words === "") return t("outcome.no_longer_needed")
  // Own keys only, since a reason like "constructor" would otherwise be found on the prototype.
  if (Object.hasOwn(MACHINE_REASONS, words)) {
    return t(`outcome.${MACHINE_REASONS[words as keyof typeof MACHINE_REASONS]}`)
  }
  // Its capital stays: a name may stand first.
  return t("outcome.no_longer_needed_why", { reason: words })
}

/** Without the dots and blanks behind the last word. */
function withoutEnd(reason: string): string {
  // Stops at 0, so a reason of nothing but dots becomes empty and reads as no longer needed. Dots
  // at the front stay.
  let end = reason.length
  while (end > 0 && /[.\s]/.test(reason[end - 1]!)) end -= 1
  return reason.slice(0, end).trimStart()
}

export function outcomeToneOf(item: InboxItem): "done" | "neutral" {
  if (item.status !== "answered") return "neutral"
  switch (item.kind) {
    case "approval":
      return item.decision === "deny" ? "neutral" : "done"
    case "hire":
      return item.answer?.choice === HIRE_CHOICES.decline ? "neutral" : "done"
    case "plugin":
      return item.answer?.choice === PLUGIN_CHOICES.discard ? "neutral" : "done"
    case "question":
    case "connect":
    case "project":
      return "done"
    // Notices end up here, neutral even when answered.
    default:
      return "neutral"
  }
}

/** Null while it is open. */
export function hireOutcome({
  status,
  closedReason,
  answer
}: InboxItemOf<"hire">): "hired" | "declined" | "changes" | "replaced" | null {
  if (status === "open") return null
  // Comes before the answer: a superseded hire reads as replaced even if it had been approved.
  if (closedReason === "superseded") return "replaced"
  switch (answer?.choice) {
    case HIRE_CHOICES.approve:
      return "hired"
    case HIRE_CHOICES.decline:
      return "declined"
    case HIRE_CHOICES.changes:
      return "changes"
    default:
      // Also covers a hire that is no longer open but has no answer, such as a dismissed one.
      return "replaced"
  }
}

/** Null for what nobody has decided, and for what takes no answer. */
export function answerOf(item: InboxItem, t: AskTexts): InboxAnswer | null {
  if (item.kind === "approval") {
    // An approval's result lies in `decision`, so its label is put into the shape of an answer.
    return item.decision ? { choice: decisionLabel(item, item.decision, t), text: null } : null
  }
  return "answer" in item ? (item.answer ?? null) : null
}

export function decisionLabel(approval: Approval, decision: "allow" | "deny", t: AskTexts): string {
  if (decision === "deny") return t("decided.denied")
  const { alwaysAllowed, allowedForThread, alwaysAllowScope, source } = approval
  const site = browserGrantSiteOf(approval)
  // The lasting grant is checked before the one for a thread, so it wins where both are set. A
  // browser's site is named first; the scope's noun serves other connectors only.
  if (alwaysAllowed) {
    if (site !== null) return t("decided.always_on", { site: plain(site) })
    return source === "connector" && alwaysAllowScope
      ? t("decided.always_in", { noun: alwaysAllowScope.noun })
      : t("decided.always")
  }
  // A grant for the thread is mentioned only with a browser's site; elsewhere it reads as plainly
  // allowed.
  return allowedForThread && site !== null
    ? t("decided.for_thread", { site: plain(site) })
    : t("decided.allowed")
}
