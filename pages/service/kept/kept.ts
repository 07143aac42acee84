import type { z } from "zod"
import type { UserSession } from "#shared/service/session.ts"
import { keepForAccount } from "../account-change/index.ts"
import { KeptEntries, type KeptPlace } from "./KeptEntries.ts"

export interface KeptOptions {
  /**
   * So many entries stay, those that were changed last, and on a full disk the oldest go. Null: all stay, as what
   * was sent and not taken has to.
   */
  readonly limit: number | null
  /** By an entry's name: the limit holds for each kind by itself, so that none drives out another. */
  readonly kindOf?: (name: string) => string
  /** An entry that nobody changes for so long goes, too. */
  readonly days?: number
  /** "organization": the same in all its workspaces. */
  readonly of?: "workspace" | "organization"
}

/** Who is signed in, and where the person is at work. */
export type Account = Pick<UserSession, "user" | "organization" | "workspace">

/** A collection, for the account that asks. */
type KeptCollection<Entry> = (account: Account) => KeptEntries<Entry>

/**
 * A collection of things that people have begun. The schema reads what is on the disk: an entry that it refuses
 * is passed over. An entry may hold files, as `Blob`s: each is written once, however often the rest changes.
 */
export function kept<Entry>(
  name: string,
  schema: z.ZodType<Entry>,
  { limit, kindOf, days, of = "workspace" }: KeptOptions
): KeptCollection<Entry> {
  const opened = new Map<string, KeptEntries<Entry>>()
  // On the disk they wait for their owner.
  keepForAccount({ reset: () => opened.clear() })
  return ({ user, organization, workspace }) => {
    const place: KeptPlace = [user.id, organization.id, of === "workspace" ? workspace.id : ""]
    const key = JSON.stringify(place)
    const entries = opened.get(key) ?? new KeptEntries({ name, schema, limit, kindOf, days }, place)
    opened.set(key, entries)
    return entries
  }
}
