import { waitingKinds, type BotStateView, type ListedKivet } from "#shared/records/bots/BotState.ts"
import { kivetActivityOf, toBotSummary, waitingByKindOf } from "./summaries.ts"

/** What a followed bot tells sooner than the list of all. */
export type LiveChonk = Pick<
  ListedKivet,
  "waiting" | "activity" | "lastActiveAt" | "didntReply"
> & { readonly waitingByKind: NonNullable<ListedKivet["waitingByKind"]> }

export function liveChonkOf(state: BotStateView, now: number): LiveChonk {
  const { waiting, status } = toBotSummary(state, now)
  return {
    ...kivetActivityOf(state),
    waiting,
    didntReply: status === "didnt_reply",
    waitingByKind: waitingByKindOf(state.inbox, now)
  }
}

/** The very same list when it says all of it already: then nothing is drawn again. */
export function withLiveChonk(
  kivets: readonly ListedKivet[],
  botId: string,
  live: LiveChonk
): readonly ListedKivet[] {
  const isBehind = (row: ListedKivet): boolean =>
    row.botId === botId && row.status !== "unavailable" && !tells(row, live)
  return kivets.some(isBehind)
    ? kivets.map((row) => (isBehind(row) ? { ...row, ...live } : row))
    : kivets
}

const tells = (row: ListedKivet, live: LiveChonk): boolean =>
  row.waiting === live.waiting &&
  row.activity === live.activity &&
  row.lastActiveAt === live.lastActiveAt &&
  row.didntReply === live.didntReply &&
  waitingKinds.every((kind) => row.waitingByKind?.[kind] === live.waitingByKind[kind])
