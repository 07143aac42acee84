import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { HireInput } from "#shared/service/bots/kivets.ts"
import type { DadiVudClient } from "../../../../bots/procedures/index.ts"
import { isUpdating, newKivetFailureOf, type NewKivetFailure } from "./newKivetFailure.ts"

/** Whoever waits for longer is told why. */
export const SLOW_START_MS = 4000
/** A service that takes this long has given up, whether or not it says so. To ask again does no harm. */
const MAX_WAIT_MS = 45_000

/** Hires a bot, and gives its id. The chief has to be there first: it shows the others their work. */
export async function hireKivet(
  client: DadiVudClient,
  input: HireInput,
  /** Hears when the chief takes its time, and when that is over. */
  onSlowStart: (isSlow: boolean) => void
): Promise<{ readonly botId: string } | NewKivetFailure> {
  const problem = await ensureOska(client, onSlowStart)
  if (problem) return problem
  try {
    const signal = AbortSignal.timeout(MAX_WAIT_MS)
    return await client.kivets.hire.mutate(input, { signal })
  } catch (error) {
    return newKivetFailureOf(error, input.name)
  }
}

/** Null once it is there. */
async function ensureOska(
  client: DadiVudClient,
  onSlowStart: (isSlow: boolean) => void
): Promise<NewKivetFailure | null> {
  const timer = setTimeout(() => onSlowStart(true), SLOW_START_MS)
  try {
    const view = await client.threads.start.mutate(
      { botId: OSKA_BOT_ID, timezone: getOwnTimeZone() },
      { signal: AbortSignal.timeout(MAX_WAIT_MS) }
    )
    return view.kind === "ready" ? null : { kind: "start_failed" }
  } catch (error) {
    return isUpdating(error) ? { kind: "updating" } : { kind: "start_failed" }
  } finally {
    clearTimeout(timer)
    onSlowStart(false)
  }
}
