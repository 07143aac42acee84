import { TRPCClientError } from "@trpc/client"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { HEADER_MARK, isWithin, REFUSED_IN_NAMES } from "#shared/records/bots/texts.ts"
import { NEW_KIVET_LIMITS } from "#shared/service/bots/kivets.ts"
import { CHIEF_NAME } from "../../../bots/faces/index.ts"
import { errorCodeOf } from "../../../bots/procedures/index.ts"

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
  if (isReservedKivetName(trimmed, { isChief })) return "reserved"
  if (otherNames.some((other) => sameName(other) === sameName(trimmed))) return "taken"
  if (REFUSED_IN_NAMES.test(trimmed)) return "hidden"
  const isRight = !trimmed.startsWith(HEADER_MARK) && isWithin(trimmed, NEW_KIVET_LIMITS.name)
  return isRight ? null : "invalid"
}

/** A taken name, as the bot that has it writes it. */
export const writtenName = (name: string, otherNames: readonly string[]): string =>
  otherNames.find((other) => sameName(other) === sameName(name)) ?? name.trim()

/** Why a bot's profile was not saved. */
export type SaveFailure =
  | { readonly kind: "failed" | "updating" }
  | { readonly kind: "name"; readonly problem: NameProblem }

export function saveFailureOf(error: unknown, name: string): SaveFailure {
  if (!(error instanceof TRPCClientError)) return { kind: "failed" }
  const data = isRecord(error.data) ? error.data : {}
  if (data["reason"] === "name_taken") {
    return { kind: "name", problem: isReservedKivetName(name) ? "reserved" : "taken" }
  }
  if (data["zodError"] != null) {
    return { kind: "name", problem: REFUSED_IN_NAMES.test(name) ? "hidden" : "invalid" }
  }
  return { kind: errorCodeOf(error) === "UNPROCESSABLE_CONTENT" ? "updating" : "failed" }
}
