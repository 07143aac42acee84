/*
 * Checks the views as plain functions, without a service or a clock. The first table feeds one
 * pair of request and update to both toCheck and toDialog, so a row shows where page and dialog
 * differ on purpose. The second goes through the reasons for which toState opens the dialog, and
 * the third reads the notice for somebody signed out.
 */
import { expect, it, test } from "vitest"
import type { MinimumVersionState, UpdateCheckState } from "#shared/desktop/updates/states.ts"
import type { UpdateRequest, UpdateSnapshot } from "../UpdateSnapshot.ts"
import { signedOutNotice } from "./signedOutNotice.ts"
import { toCheck } from "./toCheck.ts"
import { toDialog, toState, type DialogInputs } from "./toState.ts"

const downloadFailure: UpdateSnapshot = { status: "error", kind: "download", message: "Blocked" }
/**
 * Handed to toDialog as its idle status; only the row with the request "none" gets it back.
 */
const idle = { status: "outdated" } as const

// The columns are request, update, the page's answer and the dialog's answer. The rows with
// "requested" show that a result from before the check reads as "checking", be it a success or a
// failure.
test.for<
  readonly [
    UpdateRequest,
    UpdateSnapshot,
    UpdateCheckState,
    ReturnType<typeof toDialog> | undefined
  ]
>([
  ["none", { status: "up-to-date" }, { status: "idle" }, idle],
  ["requested", { status: "up-to-date" }, { status: "checking" }, { status: "checking" }],
  ["requested", downloadFailure, { status: "checking" }, { status: "checking" }],
  ["checking", { status: "checking" }, { status: "checking" }, { status: "checking" }],
  ["checking", { status: "idle" }, { status: "up-to-date" }, { status: "no-update" }],
  [
    "checking",
    { status: "available" },
    { status: "downloading", percent: 0 },
    { status: "downloading", percent: 0 }
  ],
  [
    "checking",
    { status: "deferred-during-recording" },
    { status: "recording" },
    { status: "recording" }
  ],
  [
    "checking",
    { status: "error", kind: "offline", message: "" },
    { status: "failed", offline: true },
    { status: "failed", download: false }
  ],
  [
    "checking",
    downloadFailure,
    { status: "failed", offline: false },
    { status: "failed", download: true }
  ],
  [
    "checking",
    { status: "disabled" },
    { status: "failed", offline: false },
    { status: "no-update" }
  ],
  [
    "installing",
    { status: "ready", version: "2.0.0" },
    { status: "ready", version: "2.0.0" },
    { status: "ready" }
  ],
  [
    "download_opened",
    { status: "disabled" },
    { status: "unavailable", opened: true },
    { status: "no-update" }
  ]
])("after the request %j the update %j reads as %j, in the dialog as %j", (row) => {
  // `test.for` passes the row as one array, where `it.each` would spread it over the parameters.
  const [request, update, check, dialog] = row
  expect([toCheck({ request, update }), toDialog({ request, update }, idle)]).toEqual([
    check,
    dialog
  ])
})

/**
 * The versions are chosen so that comparing them as text fails: "1.2.10" sorts after "1.10.0", yet
 * its second number, 2, is below 10, so the app is outdated.
 */
const outdated = { reason: "outdated", currentVersion: "1.2.10", minimumVersion: "1.10.0" } as const

it.each<{ when: string; inputs: Partial<DialogInputs>; state: MinimumVersionState }>([
  { when: "nobody asks", inputs: { open: false, minimumVersion: "1.10.0" }, state: null },
  { when: "the version will do", inputs: { minimumVersion: "1.2.10" }, state: null },
  {
    when: "the version is too old",
    inputs: { minimumVersion: "1.10.0", downloadFailed: true },
    state: { ...outdated, dialog: { status: "outdated" } }
  },
  {
    when: "it is, and cannot update itself",
    inputs: { minimumVersion: "1.10.0", canUpdate: false },
    state: { ...outdated, dialog: { status: "managed" } }
  },
  {
    when: "a download failed",
    inputs: { downloadFailed: true },
    state: { reason: "download-failed", dialog: { status: "failed", download: true } }
  }
])("the dialog when $when", ({ inputs, state }) => {
  // The defaults describe an open dialog with nothing to report, for which toState gives null.
  // Each row replaces only what its case is about, so the spread has to come last.
  const current: DialogInputs = {
    open: true,
    update: { status: "idle" },
    request: "none",
    downloadFailed: false,
    minimumVersion: null,
    appVersion: "1.2.10",
    canUpdate: true,
    ...inputs
  }
  // In the row for a version that is too old a download has failed as well, which pins down that
  // "outdated" wins.
  expect(toState(current)).toEqual(state)
})

// Undefined in the second place stands for no notice, as for a ready or a disabled update.
test.for<readonly [UpdateSnapshot, string | undefined]>([
  [{ status: "up-to-date" }, "info Oska is up to date"],
  [{ status: "downloading", percent: 3 }, "info A new version is on its way"],
  [downloadFailure, "warning The update could not be downloaded"],
  [{ status: "ready", version: "2.0.0" }, undefined],
  [{ status: "disabled" }, undefined]
])("whoever is signed out reads of %j: %s", ([update, text]) => {
  const notice = signedOutNotice(update)
  // Joins type and message into one text, so a row checks the kind of box along with its wording.
  expect(notice ? `${notice.type} ${notice.message}` : undefined).toBe(text)
})
