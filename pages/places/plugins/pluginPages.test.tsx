/*
 * Drives the plugin pages in a real browser against a service answered by answerPlugins, so
 * clicks, requests and visible text are checked together. Each test first sets the service's
 * answers, then mounts a page, acts through roles and labels, and compares what the page shows or
 * which calls were recorded. Recorded calls are strings, a procedure name followed by its JSON
 * input, so the order of keys in an expected object matters. What appears after a request is
 * polled for, because the pages change later than the click.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { MAX_PLUGIN_UPLOAD_BYTES } from "#shared/records/plugins/pluginUpload.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { PluginPage } from "./detail/PluginPage.tsx"
import { answerPlugins, aPlugin } from "./examples/answerPlugins.ts"
import { ExamplePlugins } from "./examples/ExamplePlugins.tsx"
import { InstalledPluginsPage } from "./overview/InstalledPluginsPage.tsx"

beforeEach(() => page.viewport(1000, 800))

const idris = { id: "idris", name: "Idris Okafor" }

// Covers the three groups with one plugin each: the default one is the user's, one has another
// owner and one has no owner. The second has a blank display name, so its link is found by its
// name, tides.
it("lists plugins by whose they are, and finds them", async () => {
  answerPlugins({
    plugins: [
      aPlugin(),
      aPlugin({ id: "tides", name: "tides", displayName: " ", description: "", owner: idris }),
      aPlugin({ id: "office", displayName: "Harbour office", owner: null })
    ]
  })
  const moves: string[] = []
  await mount(
    <ExamplePlugins onMove={(href) => moves.push(href)}>
      <InstalledPluginsPage />
    </ExamplePlugins>
  )
  // The pattern leaves out the region whose name starts with Notifications, which isn't a group of
  // plugins.
  const groups = page.getByRole("region", { name: /^(?!Notifications)/ })
  const names = () => groups.elements().map((group) => group.getAttribute("aria-label"))
  await expect.poll(names).toEqual(["Yours", "Shared with you", "Included"])
  // Capitals on purpose: TIDE has to find tides, so the search must not depend on case.
  await userEvent.fill(page.getByRole("searchbox"), "TIDE")
  await expect.poll(names).toEqual(["Shared with you"])
  await page.getByRole("link", { name: "tides" }).click()
  expect(moves).toEqual(["/plugins/tides"])
})

/** Without the test's way to the browser, which is slow for large files. */
function chooseFiles(files: readonly File[]): void {
  // A script can't build a FileList directly, so the files go through a DataTransfer, whose list
  // the input accepts.
  const chosen = new DataTransfer()
  for (const file of files) chosen.items.add(file)
  const input = document.querySelector<HTMLInputElement>("input[type=file]")!
  input.files = chosen.files
  // Setting files from a script fires no event. This one has to bubble, because React listens at
  // its root and not on the input.
  input.dispatchEvent(new Event("change", { bubbles: true }))
}

it("says why files were not added, until that is dismissed, and adds the others", async () => {
  const reason = { problem: "name_taken", culprit: "harbour-letters" }
  const data = { code: "UNPROCESSABLE_CONTENT", reason }
  const refusal = new TRPCClientError("Refused", {
    result: { error: { message: "Refused", code: -32_000, data } } as never
  })
  // Taken from by pop, so the first upload that reaches the service is refused and the next one
  // succeeds.
  const refusals = [refusal]
  const calls = answerPlugins({
    upload() {
      const refusal = refusals.pop()
      if (refusal) throw refusal
      return aPlugin()
    }
  })
  await mount(
    <ExamplePlugins>
      <InstalledPluginsPage />
    </ExamplePlugins>
  )
  await expect.element(page.getByText("No plugins yet")).toBeVisible()
  // Four files for four outcomes: one byte over the limit, no PK at the start, refused by the
  // service, and added. The first two fail before anything is sent.
  chooseFiles([
    new File([new Uint8Array(MAX_PLUGIN_UPLOAD_BYTES + 1)], "huge.zip"),
    new File(["# Mooring"], "notes.zip"),
    new File(["PK, taken"], "taken.zip"),
    new File(["PK, new"], "new.zip")
  ])
  // The uploads run one after the other and new.zip is last, so once its plugin is listed the
  // three failures are settled too.
  await expect.element(page.getByRole("link", { name: "Harbour letters" })).toBeVisible()
  // Two of the four files were sent, taken.zip and new.zip.
  expect(calls.filter((call) => call.startsWith("plugins.upload"))).toHaveLength(2)
  const notices = page.getByRole("alert")
  const texts = () => notices.elements().map(({ textContent }) => textContent)
  await expect
    .poll(texts)
    .toEqual([
      expect.stringMatching(/“huge.zip” wasn’t added.*at most 20/),
      expect.stringMatching(/“notes.zip” wasn’t added.*is a ZIP file/),
      expect.stringMatching(/“taken.zip” wasn’t added.*the name harbour-letters already/)
    ])
  await notices.nth(0).getByRole("button", { name: "Dismiss" }).click()
  await expect.poll(texts).toHaveLength(2)
  // The notices move up as they go, so index 0 is now the second failure. The last click needs no
  // index, since a single button is left.
  await notices.nth(0).getByRole("button", { name: "Dismiss" }).click()
  await notices.getByRole("button", { name: "Dismiss" }).click()
  await expect.poll(texts).toEqual([])
})

const share = { subject: { userId: "idris" }, relation: "viewer" }
const choose = async (control: string, choice: string) => {
  await page.getByRole("combobox", { name: control }).click()
  await page.getByRole("option", { name: choice, exact: true }).click()
}

/**
 * Opens the share dialog of a plugin that is shared with one person. What the caller passes is
 * spread last and so replaces these defaults. It waits for the count in the badge before it
 * clicks, so the shares have been read by then.
 */
async function openSharing(service: Parameters<typeof answerPlugins>[0] = {}) {
  const plugin = aPlugin()
  const calls = answerPlugins({ plugins: [plugin], shares: [share], ...service })
  await mount(
    <ExamplePlugins>
      <PluginPage pluginId={plugin.id} />
    </ExamplePlugins>
  )
  await expect.element(page.getByText("Shared with 1 other")).toBeVisible()
  await page.getByRole("button", { name: "Share", exact: true }).click()
  // A function, so that polling filters the calls afresh and sees those that arrive later.
  const sent = () => calls.filter((call) => /changeShares|setSharingScope/.test(call))
  return { pluginId: plugin.id, sent }
}

it("sends each change of the sharing once", async () => {
  const { pluginId, sent } = await openSharing()
  await choose("What Idris Okafor may do", "Can edit")
  await choose("Access of the workspace", "Has access")
  await choose("Access of the workspace", "No access")
  const { subject } = share
  // A changed role is sent as one request that adds the new relation and removes the old share,
  // here viewer to editor.
  const change = { add: [{ subject, relation: "editor" }], remove: [share] }
  const inWorkspace = { sharingScope: "workspace", workspaceRelation: "viewer" }
  await expect
    .poll(sent)
    .toEqual([
      `plugins.changeShares ${JSON.stringify({ pluginId, ...change })}`,
      `plugins.setSharingScope ${JSON.stringify({ pluginId, ...inWorkspace })}`,
      `plugins.setSharingScope ${JSON.stringify({ pluginId, sharingScope: "private" })}`
    ])
})

it("offers no more than the user may give, and takes back what is refused", async () => {
  const { pluginId, sent } = await openSharing({
    mayShareForEditing: false,
    // Rejects the change, so that the test sees the control go back to its former value.
    beforeChange: () => Promise.reject(new Error("Refused"))
  })
  const workspace = page.getByRole("combobox", { name: "Access of the workspace" })
  await choose("Access of the workspace", "Has access")
  await expect.element(page.getByText("That couldn’t be changed. Try again.")).toBeVisible()
  await expect.element(workspace).toHaveTextContent("No access")
  // Without the right to share for editing, the request leaves out workspaceRelation altogether.
  const request = { pluginId, sharingScope: "workspace" }
  expect(sent()).toEqual([`plugins.setSharingScope ${JSON.stringify(request)}`])
})
