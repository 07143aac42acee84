/*
 * Tests the settings functions together with the real picker and the real settings edits, on a
 * home made by `aHome`. `openSettings` puts them together and replaces the dialog, the policy and
 * the refresh of chats, so a test can steer the first two and read from `takenAway` what the third
 * was told.
 */
import { expect, it } from "vitest"
import { readComputerAccessPolicy } from "../folder-rules/index.ts"
import { createFolderPicker } from "./createFolderPicker.ts"
import { createFolderSettings } from "./createFolderSettings.ts"
import { createSettingsFolders } from "./createSettingsFolders.ts"
import { aHome, bob, silent } from "./fixtures/aHome.ts"

/**
 * `dialog` and `policy` are objects whose fields are read at the time of each call, so a test can
 * change them in between. The returned `add` comes after `settings` and hides its namesake: it
 * sets the dialog's answer to the named folder first.
 */
function openSettings(...names: readonly string[]) {
  const home = aHome(...names)
  const dialog = { picked: "" }
  const takenAway: (readonly string[])[] = []
  const policy = { current: readComputerAccessPolicy({ rollout: true }) }
  const settings = createFolderSettings({
    ...home,
    ...createSettingsFolders({ ...home, log: silent }),
    readPolicy: async () => policy.current,
    pickGrantableFolder: createFolderPicker({
      pickDirectory: async () => dialog.picked,
      grants: home.grants
    }),
    refreshFolders: async (folders) =>
      void takenAway.push(folders.map(({ absolutePath }) => absolutePath))
  })
  const add = (list: "allowed" | "excluded", name: string) => {
    dialog.picked = home.at(name)
    return settings.add(list)
  }
  return { ...home, ...settings, add, takenAway, policy }
}

it("shares a folder with all chats, says what may happen there, and takes it back", async () => {
  const page = openSettings("work", "work/plans", "diary")
  await page.add("allowed", "work")
  expect(await page.add("allowed", "work/plans")).toMatchObject({
    status: "picked",
    settings: {
      readScope: "home_and_authorized_folders",
      allowed: [
        { displayPath: "~/work", isAvailable: true, tier: "ask" },
        { displayPath: "~/work/plans" }
      ]
    }
  })
  await page.add("excluded", "diary")
  expect(await page.add("allowed", "diary")).toEqual({ status: "refused", reason: "excluded" })

  const [work] = (await page.get())!.allowed
  // The empty object matches whatever the second folder holds; only the first one's tier is
  // checked.
  expect(await page.setTier(work!.folderId, "auto_approve")).toMatchObject({
    allowed: [{ tier: "auto_approve" }, {}]
  })
  // Four calls get as far as the refresh: two shares that take nothing away, the exclusion with
  // the diary itself, and this removal with the work folder. The refused share ends before it, and
  // `setTier` doesn't call it.
  expect(await page.remove("allowed", work!.folderId)).toMatchObject({
    allowed: [{ displayPath: "~/work/plans" }],
    excluded: [{ displayPath: "~/diary" }]
  })
  // What is out of reach from now on is so at once.
  expect(page.takenAway).toEqual([[], [], [page.at("diary")], [page.at("work")]])
})

it("keeps to what the organization allows, and everybody has a read scope of their own", async () => {
  const page = openSettings("work")
  expect(await page.setReadScope("authorized_folders")).toMatchObject({
    readScope: "authorized_folders"
  })
  // Somebody else signs in on the same store and doesn't get the scope that was chosen a moment
  // ago.
  page.signedIn.owner = bob
  expect(await page.get()).toMatchObject({ readScope: "home_and_authorized_folders" })

  await page.add("allowed", "work")
  const [work] = (await page.get())!.allowed
  page.policy.current = readComputerAccessPolicy({
    rollout: true,
    organization: { autoApproveAllowed: false }
  })
  // The tier is no longer on offer, so nothing is saved, and the call answers with the settings as
  // they are instead of failing.
  expect(await page.setTier(work!.folderId, "auto_approve")).toMatchObject({
    tiers: ["read_only", "ask"],
    allowed: [{ tier: "ask" }]
  })
  // Without the rollout there are no settings to show, and `get` says so with null.
  page.policy.current = readComputerAccessPolicy({ rollout: false })
  expect(await page.get()).toBeNull()
})
