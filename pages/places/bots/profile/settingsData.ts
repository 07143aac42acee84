/*
 * Turns the state of a bot into what its profile shows, and lays changes that the state doesn't
 * have yet over it. toChonkSettingsData builds the data; withShownLevels and withShownRules take
 * it and give a changed copy, or the data itself where there is nothing to lay over. They never
 * write to their input, so an overlay is undone by leaving it out. appLineOf then words the tools
 * of a single app.
 */
import type { AppAccess, ModelChoice, ToolRule } from "#shared/records/bots/botAccess.ts"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { HireLevel } from "#shared/records/bots/InboxItem.ts"
import type { ProfileTranslator } from "./useProfileCopy.ts"

/** What a bot may do with apps, as far as somebody knows. */
export type Access =
  | { readonly kind: "chief" | "unknown" | "draft" }
  | { readonly kind: "apps"; readonly apps: readonly AppAccess[] }

/** What the profile says of a bot. */
export interface ChonkSettingsData {
  readonly job: string | null
  readonly runsOn: RunsOn | null
  readonly access: Access
  readonly rules: readonly ToolRule[] | null
  readonly computerCount: number
  readonly approvalMode: string | null
}

interface RunsOn {
  readonly model: string
  readonly workspace: string
  /** Null where it is the model that its user wants. */
  readonly why: string | null
}

export function toChonkSettingsData(
  state: BotStateView,
  isChief: boolean,
  t: ProfileTranslator
): ChonkSettingsData {
  const { role, botName, modelChoice, toolRules, clients, approvalMode } = state
  // A role of blanks counts as no job, while one with text is passed on untrimmed. Rules that the
  // state lacks become null, which stays distinct from an empty list.
  return {
    job: isChief ? t("chief_job") : role?.trim() ? role : null,
    runsOn: modelChoice
      ? {
          model: modelChoice.label,
          workspace: modelChoice.workspaceName ?? t("your_workspace"),
          why: whyRunsOn(modelChoice, botName, t)
        }
      : null,
    access: accessOf(state, isChief),
    rules: toolRules ?? null,
    computerCount: clients.length,
    approvalMode: approvalMode ?? null
  }
}

function whyRunsOn(
  { label, workspaceName, reason, preferredLabel, provider }: ModelChoice,
  botName: string,
  t: ProfileTranslator
): string | null {
  if (reason === "preferred" || reason === "not_in_catalog" || reason === "user_picked") return null
  const shared = { workspace: workspaceName ?? "none", bot: botName, model: label }
  // The specific text needs both the preferred label and the provider; if either is missing, the
  // general one is used.
  return reason === "preferred_not_served" && preferredLabel && provider
    ? t("why.preferred_not_served", { ...shared, preferred: preferredLabel, provider })
    : t("why.unchecked", shared)
}

function accessOf({ apps, hireStatus }: BotStateView, isChief: boolean): Access {
  if (isChief) return { kind: "chief" }
  if (apps) return { kind: "apps", apps }
  // Null and undefined differ here: only null apps together with a draft status make a draft. An
  // empty list never gets this far, as it is truthy.
  return { kind: apps === null && hireStatus === "draft" ? "draft" : "unknown" }
}

/** A level that was chosen, until the bot's state has it. */
export interface LevelPick {
  /**
   * The level that the app had when the choice was made.
   */
  readonly from: HireLevel
  readonly level: HireLevel
}

export function withShownLevels(
  data: ChonkSettingsData,
  pending: ReadonlyMap<string, LevelPick>
): ChonkSettingsData {
  if (data.access.kind !== "apps" || pending.size === 0) return data
  const apps = data.access.apps.map((app) => {
    const pick = pending.get(app.server)
    // A pick shows only while the app still has the level it was made from. Picked from "own" to
    // "reads", it shows "reads" while the state says "own"; as soon as the state has any other
    // level, the state wins.
    return pick?.from === app.level ? withAppLevel(app, pick.level) : app
  })
  return { ...data, access: { kind: "apps", apps } }
}

const withAppLevel = (app: AppAccess, level: HireLevel): AppAccess => ({ ...app, level })

/** Without the rules that were just revoked. One that is added meanwhile stays. */
export function withShownRules(
  data: ChonkSettingsData,
  revoked: ReadonlySet<string>
): ChonkSettingsData {
  if (data.rules === null || revoked.size === 0) return data
  const rules = data.rules.filter(({ ruleId }) => !revoked.has(ruleId))
  // The rules are known even where the apps aren't, so they are filtered in both cases.
  if (data.access.kind !== "apps") return { ...data, rules }
  const apps = data.access.apps.map((app) => withoutRules(app, revoked))
  return { ...data, rules, access: { kind: "apps", apps } }
}

/** What it did by these rules it asks about from then on. */
function withoutRules(app: AppAccess, revoked: ReadonlySet<string>): AppAccess {
  // A tool without a rule id never matches, so it stays among those the bot uses on its own.
  const isRevoked = ({ ruleId }: AppAccess["onItsOwn"][number]): boolean =>
    ruleId != null && revoked.has(ruleId)
  const asked = app.onItsOwn.filter(isRevoked)
  if (asked.length === 0) return app
  return {
    ...app,
    onItsOwn: app.onItsOwn.filter((tool) => !isRevoked(tool)),
    asksFirst: [...app.asksFirst, ...asked]
  }
}

/**
 * Matches at the start and up to a word boundary: "github" and "github-work" count, "githubber"
 * and "my-github" don't.
 */
const codeHosts = /^(?:github|gitlab|bitbucket|azure-devops)\b/

export interface AppLineWords {
  readonly reads: string
  readonly readsCode: string
  readonly own: (tools: readonly string[]) => string
  readonly asks: (tools: readonly string[]) => string
  readonly byMode: (mode: string, tools: readonly string[]) => string
  readonly noListedWrites: (mode: string | null) => string
  readonly code: string
}

const titles = (tools: AppAccess["onItsOwn"]): readonly string[] => tools.map(({ title }) => title)

/** What a bot does with an app, in sentences. */
export function appLineOf(
  { server, level, onItsOwn, asksFirst, byMode }: AppAccess,
  mode: string | null,
  words: AppLineWords
): string {
  const isCode = codeHosts.test(server)
  if (level === "reads") return isCode ? words.readsCode : words.reads
  // A code host without listed tools goes on, since its own sentence still makes a line.
  if (onItsOwn.length + asksFirst.length + byMode.length === 0 && !isCode) {
    return words.noListedWrites(mode)
  }
  // Without a known mode, the tools that depend on it join those asked about: "delete" and "send"
  // end up in one sentence. The sentence for the mode is then skipped, so no tool is told twice.
  const asked = mode === null ? [...asksFirst, ...byMode] : asksFirst
  return [
    onItsOwn.length > 0 && words.own(titles(onItsOwn)),
    asked.length > 0 && words.asks(titles(asked)),
    mode !== null && byMode.length > 0 && words.byMode(mode, titles(byMode)),
    isCode && words.code
  ]
    .filter(Boolean)
    .join(" ")
}
