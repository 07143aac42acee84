/*
 * Judges the names that bots are given, both before a save and after the service has refused one,
 * and gives both verdicts as the same kinds of problem, so that one function can word them. Names
 * are compared trimmed and in lower case, while the schema gets the trimmed name with its case
 * kept. Where several problems apply, the order of the checks decides which one is told.
 */
import { TRPCClientError } from "@trpc/client"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { REFUSED_IN_NAMES } from "#shared/records/bots/texts.ts"
import { userKivetNameSchema } from "#shared/service/bots/kivets.ts"
import { CHIEF_NAME } from "../../../bots/faces/index.ts"
import { errorCodeOf } from "../../../bots/procedures/index.ts"
import type { ProfileTranslator } from "./useProfileCopy.ts"

/** Why a bot can't have a name. */
export type NameProblem = "empty" | "reserved" | "taken" | "hidden" | "invalid"

const sameName = (name: string): string => name.trim().toLowerCase()

/** Only the chief is called like the app: another one would be taken for it. */
export const isReservedKivetName = (
  name: string,
  { isChief = false }: { readonly isChief?: boolean } = {}
): boolean => !isChief && sameName(name) === sameName(CHIEF_NAME)

export function nameProblemOf(
  name: string,
  otherNames: readonly string[],
  isChief = false
): NameProblem | null {
  const trimmed = name.trim()
  if (trimmed === "") return "empty"
  // Comes before the comparison with the others, so the chief's name is told as reserved even
  // where otherNames has it.
  if (isReservedKivetName(trimmed, { isChief })) return "reserved"
  if (otherNames.some((other) => sameName(other) === sameName(trimmed))) return "taken"
  // The pattern behind "hidden" only sorts refusals: a name that the schema accepts is never
  // tested against it.
  return userKivetNameSchema.safeParse(trimmed).success ? null : refusedNameProblem(trimmed)
}

const refusedNameProblem = (name: string): NameProblem =>
  REFUSED_IN_NAMES.test(name) ? "hidden" : "invalid"

/** A taken name, as the bot that has it writes it. */
const writtenName = (name: string, otherNames: readonly string[]): string =>
  otherNames.find((other) => sameName(other) === sameName(name)) ?? name.trim()

export const nameProblemText = (
  problem: NameProblem,
  name: string,
  otherNames: readonly string[],
  t: ProfileTranslator
): string => t(`name_problem.${problem}`, { name: writtenName(name, otherNames) })

/** Why a bot's profile was not saved. */
export type SaveFailure =
  | { readonly kind: "failed" | "updating" }
  | { readonly kind: "name"; readonly problem: NameProblem }

export function saveFailureOf(error: unknown, name: string): SaveFailure {
  if (!(error instanceof TRPCClientError)) return { kind: "failed" }
  // Data of another shape becomes an empty record: both lookups below find nothing, and the error
  // code decides.
  const data = isRecord(error.data) ? error.data : {}
  if (data["reason"] === "name_taken") {
    // The same reason covers both problems, so the name itself has to tell them apart.
    return { kind: "name", problem: isReservedKivetName(name) ? "reserved" : "taken" }
  }
  if (data["zodError"] != null) {
    return { kind: "name", problem: refusedNameProblem(name) }
  }
  return { kind: errorCodeOf(error) === "UNPROCESSABLE_CONTENT" ? "updating" : "failed" }
}
