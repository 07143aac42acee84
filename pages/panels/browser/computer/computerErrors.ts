/*
 * Reads a computer code and a refusal out of any thrown value. It knows two shapes:
 * ComputerApiError, which holds the code itself, and objects whose data record holds computerCode
 * or httpStatus. Other values give null and false.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** Why a bot's computer refuses. */
const computerCodes = ["busy", "not_set_up", "not_found", "not_allowed", "unavailable"] as const
export type ComputerCode = (typeof computerCodes)[number]

const isComputerCode = (code: unknown): code is ComputerCode =>
  computerCodes.some((known) => known === code)

export class ComputerApiError extends Error {
  readonly computerCode: ComputerCode

  constructor(computerCode: ComputerCode, message: string, options?: ErrorOptions) {
    super(message, options)
    this.computerCode = computerCode
  }
}

export function computerErrorCodeOf(error: unknown): ComputerCode | null {
  if (error instanceof ComputerApiError) return error.computerCode
  const code = dataOf(error)["computerCode"]
  return isComputerCode(code) ? code : null
}

/** Whether it has answered no. All else may work another time. */
export function isComputerRefusal(error: unknown): boolean {
  const status = dataOf(error)["httpStatus"]
  const isRefused = typeof status === "number" && status >= 400 && status <= 499
  // Either sign is enough: status 429 with an unknown code is a refusal, and so is "busy" without
  // any status.
  return isRefused || computerErrorCodeOf(error) !== null
}

/**
 * Falls back to an empty record, so callers can look up a field without checking first.
 */
function dataOf(error: unknown): Readonly<Record<string, unknown>> {
  const data = typeof error === "object" && error !== null && "data" in error ? error.data : null
  return isRecord(data) ? data : {}
}
