import type { AppAccess, ModelChoice, ToolRule } from "#shared/records/bots/botAccess.ts"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { HireLevel } from "#shared/records/bots/InboxItem.ts"

/** What a bot may do with apps, as far as somebody knows. */
export type Access =
  | { readonly kind: "chief" | "unknown" | "draft" }
  | { readonly kind: "apps"; readonly apps: readonly AppAccess[] }

/** What the profile says of a bot. */
export interface ChonkSettingsData {
  readonly job: string | null
  readonly modelChoice: ModelChoice | null
  readonly access: Access
  readonly rules: readonly ToolRule[] | null
  readonly computerCount: number
  readonly approvalMode: string | null
}

export const toChonkSettingsData = (
  state: BotStateView,
  isChief: boolean,
  chiefJob: string
): ChonkSettingsData => ({
  job: isChief ? chiefJob : state.role?.trim() ? state.role : null,
  modelChoice: state.modelChoice ?? null,
  access: accessOf(state, isChief),
  rules: state.toolRules ?? null,
  computerCount: state.clients.length,
  approvalMode: state.approvalMode ?? null
})

function accessOf({ apps, hireStatus }: BotStateView, isChief: boolean): Access {
  if (isChief) return { kind: "chief" }
  if (apps) return { kind: "apps", apps }
  return { kind: apps === null && hireStatus === "draft" ? "draft" : "unknown" }
}

/** A level that was chosen, until the bot's state has it. */
export interface LevelPick {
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
    return pick?.from === app.level ? { ...app, level: pick.level } : app
  })
  return { ...data, access: { kind: "apps", apps } }
}

/** Without the rules that were just revoked. One that is added meanwhile stays. */
export function withoutRevoked(
  data: ChonkSettingsData,
  revoked: ReadonlySet<string>
): ChonkSettingsData {
  if (data.rules === null || revoked.size === 0) return data
  const rules = data.rules.filter(({ ruleId }) => !revoked.has(ruleId))
  if (data.access.kind !== "apps") return { ...data, rules }
  const apps = data.access.apps.map((app) => withoutRules(app, revoked))
  return { ...data, rules, access: { kind: "apps", apps } }
}

/** What it did by these rules it asks about from then on. */
function withoutRules(app: AppAccess, revoked: ReadonlySet<string>): AppAccess {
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
  if (onItsOwn.length + asksFirst.length + byMode.length === 0 && !isCode) {
    return words.noListedWrites(mode)
  }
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
