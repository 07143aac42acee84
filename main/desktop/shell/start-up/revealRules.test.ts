/*
 * Two tables pin the start-up decisions: whether a launch counts as automatic, and whether the
 * window then stays hidden in the tray. A row names just the fields in which it differs from a
 * base object; the test body spreads the base first, so that the row's values win.
 */
import { expect, it } from "vitest"
import { shouldStartHiddenToTray, wasLaunchedAutomatically } from "./revealRules.ts"

it.each([
  { when: "a person starts the app", settings: {}, automatic: false },
  { when: "the system says so", settings: { wasOpenedAtLogin: true }, automatic: true },
  {
    when: "the argument says so",
    settings: { wasLaunchedWithAutostartArg: true },
    automatic: true
  },
  {
    when: "it opens at login, soon after boot",
    settings: { openAtLoginEnabled: true, secondsSinceBoot: 20 },
    automatic: true
  },
  {
    when: "it opens at login, long after boot",
    settings: { openAtLoginEnabled: true },
    automatic: false
  }
])("tells an automatic launch when $when", ({ settings, automatic }) => {
  // No sign of an automatic launch is set here, and 9000 seconds lie far beyond the default window
  // of 120. So openAtLoginEnabled alone gives false, and it takes the row's 20 seconds to give
  // true.
  const aLaunch = {
    wasOpenedAtLogin: false,
    wasLaunchedWithAutostartArg: false,
    openAtLoginEnabled: false,
    secondsSinceBoot: 9000
  }
  expect(wasLaunchedAutomatically({ ...aLaunch, ...settings })).toBe(automatic)
})

it.each([
  { when: "a person starts the app", settings: { launchedAutomatically: false }, hidden: false },
  { when: "it starts at login", settings: {}, hidden: true },
  { when: "there is no tray to hide in", settings: { canHideAtLogin: false }, hidden: false },
  {
    when: "it is asked to",
    settings: { launchedAutomatically: false, startHidden: true },
    hidden: true
  },
  {
    when: "another start asked for it meanwhile",
    settings: { hasPendingRevealRequest: true },
    hidden: false
  },
  {
    when: "somebody waits for it",
    settings: { startHidden: true, requiresVisibleWindow: true },
    hidden: false
  }
])("starts hidden or not when $when", ({ settings, hidden }) => {
  // A start at login that may hide, so the row with empty settings expects true.
  const atLogin = {
    requiresVisibleWindow: false,
    launchedAutomatically: true,
    startHidden: false,
    canHideAtLogin: true
  }
  expect(shouldStartHiddenToTray({ ...atLogin, ...settings })).toBe(hidden)
})
