import { useNow as useClock } from "../../../base/i18n/index.ts"

const NOW_TICK_MS = 30_000

/** For what bots sleep by, and for ages: in milliseconds since the epoch. */
export const useNow = (): number => useClock({ updateInterval: NOW_TICK_MS }).getTime()
