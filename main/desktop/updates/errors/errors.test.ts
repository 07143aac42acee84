/*
 * Checks how causes are sorted into kinds, what the wrapping error shows of its cause, and when
 * the error log reports a fault. The log runs on a hand-moved clock and collects its reports in an
 * array.
 */
import type { Clock } from "effect"
import { expect, it, test } from "vitest"
import { makeErrorLog } from "./makeErrorLog.ts"
import { UpdateCheckFailed } from "./UpdateCheckFailed.ts"

const withCode = (code: string) => Object.assign(new Error("Failed"), { code })

// The last row is a bare string: only the message of an Error is tested for network faults, so it
// stays generic.
test.for<readonly [unknown, string, string]>([
  [new Error("net::ERR_INTERNET_DISCONNECTED"), "offline", "offline"],
  [new Error("getaddrinfo ENOTFOUND updates.test"), "offline", "offline"],
  [withCode("SELF_SIGNED_CERT_IN_CHAIN"), "generic", "download"],
  [new Error("net::ERR_TUNNEL_CONNECTION_FAILED"), "generic", "download"],
  [new Error("sha512 checksum mismatch"), "generic", "generic"],
  ["net::ERR_INTERNET_DISCONNECTED", "generic", "generic"]
])("%s is %s while checking, %s while downloading", ([cause, checking, downloading]) => {
  expect(UpdateCheckFailed.fromCause(cause).kind).toBe(checking)
  expect(UpdateCheckFailed.fromDownloadCause(cause).kind).toBe(downloading)
})

it("says what its cause says, from where that came", () => {
  const cause = new Error("No space left")
  const { message, stack } = UpdateCheckFailed.fromCause(cause)
  expect({ message, stack }).toEqual({ message: "No space left", stack: cause.stack })
  expect(UpdateCheckFailed.fromCause(404).message).toBe("404")
})

it("reports a lasting fault once, and a feed that stays away for several checks", () => {
  let now = 0
  const reports: string[] = []
  const clock = { currentTimeMillisUnsafe: () => now } as Clock.Clock
  const log = makeErrorLog(clock, (code) => reports.push(code))
  // Each round is a check that fails after forMs; the log compares that span with twice the feed
  // deadline, 60,000 ms.
  const stayAway = (times: number, forMs = 1000) => {
    for (let time = 0; time < times; time++) {
      log.checkStarted()
      now += forMs
      log.write(UpdateCheckFailed.fromCause(new Error("fetch failed")))
    }
  }
  stayAway(2)
  log.feedAnswered()
  stayAway(2)
  // The machine slept during these.
  stayAway(5, 3_600_000)
  // The count went to 2, back to 0 on the answer, then to 2 again; the five failures after an hour
  // each were not counted.
  expect(reports).toEqual([])
  // The first of these makes three in a row and reports; the other two find the code already
  // reported.
  stayAway(3)
  for (let time = 0; time < 2; time++) {
    log.write(UpdateCheckFailed.fromDownloadCause(withCode("CERT_HAS_EXPIRED")))
    log.write(new Error("Out of memory"))
  }
  expect(reports).toEqual(["FEED_TIMEOUT", "CERT_HAS_EXPIRED"])
})
