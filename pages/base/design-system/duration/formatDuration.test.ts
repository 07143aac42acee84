/*
 * Checks the compact and the detailed format side by side, at the values where the unit changes or
 * rounding shows.
 */
import { expect, it } from "vitest"
import { DAY, formatCompact, formatDetailed, HOUR, MINUTE, SECOND } from "./formatDuration.ts"

// 5999.6 is still below 6 seconds, so `detailed` rounds it to 6,000 ms. From one day on `detailed`
// drops the seconds, and 45 days are 1.5 months, rounded up to 2.
it.each([
  { ms: 4999, compact: "4,999 milliseconds", detailed: "4,999 ms" },
  { ms: 5 * SECOND, compact: "5 seconds", detailed: "5,000 ms" },
  { ms: 5999.6, compact: "6 seconds", detailed: "6,000 ms" },
  { ms: MINUTE, compact: "1 minute", detailed: "1 min" },
  { ms: 90 * MINUTE, compact: "2 hours", detailed: "1 hr 30 min" },
  { ms: DAY + 2 * MINUTE + 9 * SECOND, compact: "1 day", detailed: "1 day 2 min" },
  { ms: 45 * DAY + HOUR, compact: "2 months", detailed: "45 days 1 hr" },
  { ms: 800 * DAY, compact: "2 years", detailed: "800 days" }
])("writes $ms ms", ({ ms, compact, detailed }) => {
  expect([formatCompact(ms, "en", "long"), formatDetailed(ms, "en")]).toEqual([compact, detailed])
})
