import { Effect, Stream } from "effect"
import type { SyncedValue } from "#shared/desktop/query-sync/rpc.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { transformer } from "#shared/service/transformer.ts"
import { AuthService } from "../../service/account/index.ts"
import { QuerySync } from "../../service/query-sync/index.ts"
import { isExternalMonitoringAllowed } from "./isLocalCodeExternalMonitoringAllowed.ts"
import { settingsQuery } from "./settingsQuery.ts"

/** What an account's organization says of telling the makers what happens here. */
export interface MonitoringAnswer {
  /** Each change of the account begins another one. */
  readonly era: number
  /** Null until the organization has said so in this run of the app. */
  readonly isAllowed: boolean | null
}

/**
 * The answer of now, and each change. What the last run has kept is none: the organization may have
 * changed its mind since then, and so may have the answer of the account before.
 */
export const monitoringAnswers: Stream.Stream<MonitoringAnswer, never, AuthService | QuerySync> =
  Stream.unwrap(
    Effect.gen(function* () {
      const { snapshots } = yield* AuthService
      const { watch, generations } = yield* QuerySync
      let answer: MonitoringAnswer = { era: 0, isAllowed: isExternalMonitoringAllowed(null) }
      /** Only what the service has said later counts. */
      let since = performance.timeOrigin

      const begin = (era: number): MonitoringAnswer => {
        if (era > answer.era) {
          answer = { era, isAllowed: isExternalMonitoringAllowed(null) }
          since = Date.now()
        }
        return answer
      }
      const take = (value: SyncedValue): MonitoringAnswer => {
        if (!value || value.generation < answer.era) return answer
        const { era } = begin(value.generation)
        if ("clearedAt" in value) {
          // It is asked again, and may be asked of another organization.
          answer = { era, isAllowed: isExternalMonitoringAllowed(null) }
          since = Math.max(since, value.clearedAt)
        } else if (value.updatedAt > since) {
          answer = { era, isAllowed: isExternalMonitoringAllowed(readSettings(value.data)) }
        }
        return answer
      }
      const values = Stream.unwrap(Effect.as(Stream.runHead(snapshots), watch(settingsQuery)))
      return Stream.merge(Stream.map(generations, begin), Stream.map(values, take)).pipe(
        Stream.changesWith((a, b) => a.era === b.era && a.isAllowed === b.isAllowed)
      )
    })
  )

/** What nobody can read allows nothing. */
function readSettings(data: string): ServiceSettings | null {
  try {
    return transformer.parse<ServiceSettings>(data)
  } catch {
    return null
  }
}
