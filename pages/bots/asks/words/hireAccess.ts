import type { HireApp, HireLevel } from "#shared/records/bots/InboxItem.ts"
import { toWords } from "./toolWords.ts"

/** What the user has changed about a bot's rights, by server. */
export interface HireChoices {
  readonly levels: Readonly<Record<string, HireLevel>>
  /** Tools that may act by themselves though they would ask first. */
  readonly suggestions: Readonly<Record<string, readonly string[]>>
}

export type HireAppAccess =
  | { readonly kind: "code_host"; readonly allowsCloudCode: boolean }
  | { readonly kind: "reads_only" }
  | {
      readonly kind: "writes"
      readonly level: HireLevel
      /** Tools that act on their own. */
      readonly allowed: readonly string[]
      /** Tools that ask first. */
      readonly asking: readonly string[]
    }

const CODE_HOSTS: ReadonlySet<string> = new Set(["github", "gitlab", "bitbucket"])

export const isCodeHost = (server: string): boolean =>
  toWords(server).some((word) => CODE_HOSTS.has(word))

/** What a bot may do with an app once it is taken on. */
export function hireAccessOf(
  { server, onItsOwn, asksFirst }: HireApp,
  { levels, suggestions }: HireChoices
): HireAppAccess {
  const tools = [...onItsOwn, ...asksFirst]
  const chosen = levels[server]
  if (tools.length === 0) {
    return isCodeHost(server)
      ? { kind: "code_host", allowsCloudCode: chosen === "own" }
      : { kind: "reads_only" }
  }
  const level = chosen ?? (asksFirst.length > 0 ? "asks" : "own")
  if (level === "reads") return { kind: "writes", level, allowed: [], asking: [] }
  if (level === "own") return { kind: "writes", level, allowed: tools, asking: [] }
  const may = new Set(suggestions[server])
  return {
    kind: "writes",
    level,
    allowed: [...onItsOwn, ...asksFirst.filter((tool) => may.has(tool))],
    asking: asksFirst.filter((tool) => !may.has(tool))
  }
}
