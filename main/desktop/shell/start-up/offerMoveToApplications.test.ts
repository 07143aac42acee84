/*
 * Plays the offer through with areas, an app and a folder that note each step in one list, so the
 * tests compare the order of steps as well as the outcome.
 */
import { expect, it } from "vitest"
import { offerMoveToApplications } from "./offerMoveToApplications.ts"

/** What happens on a Mac where the user presses that button. */
async function offer(
  button: number,
  { isPackaged = true, isInside = false, mayQuit = true, hasSpace = true } = {}
) {
  const happened: string[] = []
  const note = (what: string) => void happened.push(what)
  let isOffered = false
  const areas = {
    wasOffered: () => isOffered,
    markOffered: () => void (isOffered = true),
    trackChoice: note,
    confirmQuit: async () => mayQuit,
    saveBeforeQuit: async () => {
      // The offer catches this, so the test sees no rejection, only that "moved" is missing from
      // the list.
      if (!hasSpace) throw new Error("The disk is full")
      note("saved")
    }
  }
  const app = {
    name: "Oska",
    isPackaged,
    showMessageBox: async () => {
      // Holds the offer to calling markOffered before it shows the box.
      note(isOffered ? "asked" : "asked too early")
      return button
    }
  }
  const folder = {
    hasApp: () => isInside,
    moveApp: () => {
      note("moved")
      return true
    }
  }
  await offerMoveToApplications(areas, app, folder, "darwin")
  // By now isOffered is set if the box was shown, so a second "asked" in the list would mean that
  // the user was asked twice.
  await offerMoveToApplications(areas, app, folder, "darwin")
  return happened
}

it("moves the app of who agrees, and asks nobody twice", async () => {
  expect(await offer(0)).toEqual(["asked", "accepted", "saved", "moved"])
  expect(await offer(1)).toEqual(["asked", "declined"])
  expect(await offer(0, { isInside: true })).toEqual([])
  expect(await offer(0, { isPackaged: false })).toEqual([])
})

// The choice is tracked before confirmQuit runs, so "accepted" is noted even when nothing moves.
it("leaves the app where it is when it may not end", async () => {
  expect(await offer(0, { mayQuit: false })).toEqual(["asked", "accepted"])
  expect(await offer(0, { hasSpace: false })).toEqual(["asked", "accepted"])
})
