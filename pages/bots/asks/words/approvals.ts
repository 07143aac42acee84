/*
 * Turns an approval into the words its user reads: the question, the reason for asking, the button
 * labels, the call, and what a lasting permission would mean. Connector tools are narrowed by
 * connectorToolOf and then looked up as known tasks, with general wording as the fallback. A
 * request for a level in the bot's settings has its own set of words, which the title, the reason
 * and the buttons all take from settingsCardWords. The list of decisions is built from words its
 * caller has already prepared, not from the approval itself.
 */
import {
  ALLOW_FOR_THREAD,
  type ApprovalChoice,
  type HireLevel
} from "#shared/records/bots/InboxItem.ts"
import {
  approvalComputerOf,
  browserGrantSiteOf,
  browserInputWords,
  plain,
  type Approval,
  type BrowserHardStop
} from "./browserSteps.ts"
import { connectorTaskOf } from "./connectorTasks.ts"
import { kindLabel } from "./kindLabel.ts"
import { appNameOf, asAction, toolWordsPastApp } from "./toolWords.ts"
import type { AskTexts } from "./useAskTexts.ts"

/** The tool behind "may begin coding sessions". */
const CODE_SESSIONS_TOOL = "code_sessions"
/**
 * Both sets are compared with the first of a tool's words only: "post", "message" counts as a
 * post, while "create", "post" gets the plain allow and deny.
 */
const POST_ACTIONS: ReadonlySet<string> = new Set(["post", "publish", "comment", "reply", "tweet"])
const SEND_ACTIONS: ReadonlySet<string> = new Set(["send", "forward", "invite", "mail"])

/** What a bot wants to do, as a question. */
export function approvalTaskTitle(approval: Approval, kivetName: string, t: AskTexts): string {
  // Steps on a computer are worded by their input, and the site a grant would hold for goes before
  // the step's own site.
  const computer = approvalComputerOf(approval)
  if (computer) {
    return browserInputWords(computer.input, browserGrantSiteOf(approval) ?? computer.site, t)
  }
  const tool = connectorToolOf(approval)
  if (!tool) return kindLabel(approval, t)
  const task = connectorTaskOf(tool.server, tool.name, t)
  // From the most specific to the most general: settings request, known task, then "use this app
  // as you".
  return (
    settingsCardWords(approval, kivetName, t)?.title ??
    task?.title(tool.app) ??
    t("tray.use_as_you", { bot: plain(kivetName), app: tool.app })
  )
}

/**
 * The server stays as it came, for lookups, while app has been through plain and can go into a
 * text.
 */
interface ConnectorTool {
  readonly server: string
  readonly app: string
  readonly name: string
}

function connectorToolOf({ source, server, tool }: Approval): ConnectorTool | null {
  // Browser approvals are left out here, so they get no grant and no "always" meaning from the
  // functions that rely on this.
  if (source !== "connector" || !server || server === "browser") return null
  return { server, app: plain(appNameOf(server)), name: tool ?? "" }
}

export interface Grant {
  readonly does: string
  readonly whatever: string
}

/** What "always" would give to the bot. Null where there is no "always". */
export function grantOf(approval: Approval, t: AskTexts): Grant | null {
  // Null for whatever is no connector tool. An unknown tool still gets a grant, in general words
  // about its app.
  const tool = connectorToolOf(approval)
  if (!tool) return null
  const task = connectorTaskOf(tool.server, tool.name, t)
  return task
    ? { does: task.does(tool.app), whatever: task.whatever }
    : { does: t("tray.use_app", { app: tool.app }), whatever: t("tray.does_there") }
}

export function alwaysLetMeaning(
  approval: Approval,
  kivetName: string,
  t: AskTexts
): string | null {
  const grant = grantOf(approval, t)
  if (!grant) return null
  const words = { bot: plain(kivetName), ...grant }
  // Without a scope the permission holds for the whole grant; with one, the sentence also names
  // the place it is limited to.
  const scope = approval.alwaysAllowScope
  if (!scope) return t("always_let", words)
  const place = t("place", { noun: scope.noun, value: plain(scope.value) })
  return t("always_let_in", { ...words, place })
}

/** A right that the bot wants to have in its settings. */
export interface SettingsCardWords {
  readonly title: string
  readonly line: string
  readonly allow: string
  readonly deny: string
  readonly note: string
}

/**
 * Null unless a connector approval asks for a level. Callers use that null to go on to their
 * ordinary wording, so a looser condition here would change the title, the reason and the buttons
 * together.
 */
export function settingsCardWords(
  approval: Approval,
  kivetName: string,
  t: AskTexts
): SettingsCardWords | null {
  const level = grantedLevelOf(approval)
  if (approval.source !== "connector" || !level) return null
  const bot = plain(kivetName)
  if (approval.tool === CODE_SESSIONS_TOOL) {
    return {
      title: t("access.code_sessions.title", { bot }),
      line: t("access.code_sessions.line", { bot }),
      allow: t("access.code_sessions.allow", { bot }),
      deny: t("choices.deny"),
      note: t("access.code_sessions.settings", { level })
    }
  }
  // The server wasn't checked above, so it can be absent here and then counts as an empty name.
  const words = { bot, level, app: plain(appNameOf(approval.server ?? "")) }
  return {
    title: t("access.settings.title", words),
    line: t("access.settings.line", words),
    allow: t("access.settings.allow", words),
    deny: t("choices.deny"),
    note: t("access.settings.note", words)
  }
}

const grantedLevelOf = ({ accessRequest }: Approval): HireLevel | null =>
  accessRequest?.level ?? null

/** Why the bot has to ask at all. */
export function accessRequestLine(
  approval: Approval,
  kivetName: string,
  t: AskTexts
): string | null {
  const settings = settingsCardWords(approval, kivetName, t)
  if (settings) return settings.line
  // A request without a level still gets a reason, but only when it concerns a connector tool. An
  // approval without an access request gets null.
  const grant = approval.accessRequest ? grantOf(approval, t) : null
  return grant && t("access.no_permission", { bot: plain(kivetName), does: grant.does })
}

export interface Verbs {
  readonly allow: string
  readonly deny: string
  readonly note: string | null
}

/** What the two buttons of an approval say. */
export function approvalVerbs(approval: Approval, kivetName: string | null, t: AskTexts): Verbs {
  const settings = settingsCardWords(approval, kivetName ?? "none", t)
  if (settings) return { allow: settings.allow, deny: settings.deny, note: null }
  const verbs = taskVerbs(approval, t)
  // A request without a level keeps the task's allow label, such as the one for sending, but is
  // refused with the plain deny and carries no note.
  return approval.accessRequest ? { ...verbs, deny: t("choices.deny"), note: null } : verbs
}

export function taskVerbs(approval: Approval, t: AskTexts): Verbs {
  const wordsOf = (verb: "send" | "draft" | "post"): Verbs => ({
    allow: t(`verbs.${verb}.allow`),
    deny: t(`verbs.${verb}.deny`),
    note: t(`verbs.${verb}.note`)
  })
  const computer = approvalComputerOf(approval)
  // This comes before the tool's words are looked at, because a browser step that stops before
  // sending has no connector tool to read them from.
  if (computer?.hardStop === "send") return wordsOf("send")
  const { source, server, tool } = approval
  const isOnSite = computer !== null || browserGrantSiteOf(approval) !== null
  if (!isOnSite && source === "connector" && server && tool) {
    const words = toolWordsPastApp(server, tool)
    // A draft counts wherever the word stands and is checked before the sets, so "send", "draft"
    // gets the draft labels and not those for sending.
    if (words.includes("draft") || words.includes("drafts")) return wordsOf("draft")
    // The default covers a tool that leaves no words; an empty string is in neither set.
    const [action = ""] = words
    if (POST_ACTIONS.has(action)) return wordsOf("post")
    if (SEND_ACTIONS.has(action)) return wordsOf("send")
  }
  return { allow: t("choices.allow"), deny: t("choices.deny"), note: null }
}

/** What would be done, for a list. */
export function approvalCallText(approval: Approval, computerCount: number, t: AskTexts): string {
  const { source, machine } = approval
  // Local code is described by its computer alone, even an unnamed one. A code session names its
  // computer only when it has one.
  if (source === "code_local") {
    return `${t("call.code_local")} ${computerLabel(machine ?? "", computerCount, t)}`
  }
  const call = callText(approval, t)
  return source === "code_session" && machine
    ? `${call} ${computerLabel(machine, computerCount, t)}`
    : call
}

/** Null for what is never allowed once for all. */
export function alwaysAllowCall(
  approval: Approval,
  computerCount: number,
  t: AskTexts
): string | null {
  const call = callText(approval, t)
  // Connector calls name no computer and local tools do. Other sources, code sessions among them,
  // return null.
  if (approval.source === "connector") return call
  if (approval.source !== "local_tool") return null
  return `${call} ${computerLabel(approval.machine ?? "", computerCount, t)}`
}

function callText({ source, server, tool }: Approval, t: AskTexts): string {
  if (source === "code_session") return t("call.code_session")
  // For the browser, the tool field holds a site and not an action.
  if (server === "browser") return t("call.site", { site: plain(tool ?? "") })
  const action = plain(asAction(toolWordsPastApp(server ?? "", tool ?? "").join(" ")))
  return server ? t("call.tool", { app: plain(appNameOf(server)), action }) : action
}

/**
 * The count goes to the translation: a named machine with 0 computers counts as 1 and with 3 as 3,
 * while an unnamed one counts as 1 whatever the number.
 */
const computerLabel = (machine: string, count: number, t: AskTexts): string =>
  t("call.computer", { machine: plain(machine), count: machine === "" ? 1 : Math.max(count, 1) })

export interface ApprovalDecision {
  readonly choice: ApprovalChoice
  readonly label: string
  /** What it would mean from then on. */
  readonly meaning: string | null
  /** The meaning needs no words around it. */
  readonly isMeaningWhole?: boolean
}

export interface DecisionWords {
  /** A site that a leave would hold for. */
  readonly grantSite: string | null
  readonly hardStop: BrowserHardStop | null
  /**
   * Used for the "always" meaning only when there is no site and alwaysMeaning is null.
   */
  readonly call: string | null
  readonly kivetName: string
  readonly alwaysMeaning: string | null
}

/** All answers that an approval takes, in their order. */
export function approvalDecisions(
  choices: readonly string[],
  { grantSite, hardStop, call, kivetName, alwaysMeaning }: DecisionWords,
  t: AskTexts
): readonly ApprovalDecision[] {
  const bot = plain(kivetName)
  const site = grantSite === null ? null : plain(grantSite)
  // Allow is first and deny last, whatever choices holds. With a site and both optional choices
  // the order is allow, thread, always, deny.
  const decisions: ApprovalDecision[] = [
    { choice: "allow", label: t("choices.allow"), meaning: null }
  ]
  // Without a site the thread choice is dropped even if it was offered, since its label has to
  // name one.
  if (site !== null && choices.includes(ALLOW_FOR_THREAD)) {
    const label = t("choices.allow_for_thread", { site })
    decisions.push({ choice: ALLOW_FOR_THREAD, label, meaning: t("choices.thread_meaning") })
  }
  if (choices.includes("always_allow")) {
    // Without a site the meaning is a full sentence, marked as whole, or null when neither
    // alwaysMeaning nor a call is given. With a site the wording names that site, and
    // alwaysMeaning is ignored.
    decisions.push(
      site === null
        ? {
            choice: "always_allow",
            label: t("choices.always_allow"),
            meaning:
              alwaysMeaning ?? (call === null ? null : t("choices.always_call", { bot, call })),
            isMeaningWhole: true
          }
        : {
            choice: "always_allow",
            label: t("choices.always_allow_on", { site }),
            meaning: t("choices.always_meaning", { bot, site })
          }
    )
  }
  const denies = hardStop === "send" ? "verbs.send.deny" : "choices.deny"
  return [...decisions, { choice: "deny", label: t(denies), meaning: null }]
}

/** What the main button does. The bot may suggest it, but never "always". */
export const primaryChoiceOf = (
  suggested: string | null | undefined,
  decisions: readonly Pick<ApprovalDecision, "choice">[]
): ApprovalChoice =>
  suggested === ALLOW_FOR_THREAD && decisions.some(({ choice }) => choice === ALLOW_FOR_THREAD)
    ? ALLOW_FOR_THREAD
    : "allow"
