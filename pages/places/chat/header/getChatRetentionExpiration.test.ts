/*
 * Checks each wording of the notice at and around its limits, against a fixed clock.
 */
import { expect, it } from "vitest"
import { getChatRetentionExpiration } from "./getChatRetentionExpiration.ts"

const now = new Date("2026-11-01T12:00:00Z")
const hourMs = 60 * 60 * 1000

// 59 / 3600 hours is 59 seconds, just under the minute. 36 hours are 1.5 days, rounded to 2.
// Exactly seven days still warns.
it.each([
  { hours: -5, says: { status: "soon" } },
  { hours: 59 / 3600, says: { status: "soon" } },
  { hours: 23, says: { status: "less_than_one_day" } },
  { hours: 36, says: { status: "days", daysRemaining: 2 } },
  { hours: 7 * 24, says: { status: "days", daysRemaining: 7 } },
  { hours: 7 * 24 + 1, says: null }
])("$hours hours before the end", ({ hours, says }) => {
  const expiresAt = new Date(now.getTime() + hours * hourMs)
  expect(getChatRetentionExpiration({ expiresAt, now })).toEqual(says && { ...says, expiresAt })
})
