/*
 * Tests the connector page in a browser, from the clicks of a person to what is then shown. Each
 * test first sets up the answers with `answerConnector`, then mounts the page and finds its parts
 * by role and text. The connections are compared as a plain list of names in the order shown,
 * polled until it fits, because changes arrive later than the click. The last test also compares
 * the calls that were recorded.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { aCredential } from "./examples/aCredential.ts"
import { answerConnector, ExampleConnector } from "./examples/ExampleConnector.tsx"

beforeEach(() => page.viewport(1100, 800))

/**
 * "night" comes first here but is no default, so the page has to sort it behind the other two.
 * "account" has another type than "day", which lets both be defaults.
 */
const connector = aConnector(
  {
    name: "mail",
    title: "Harbour mail",
    visibility: "PRIVATE",
    creator_id: "nora",
    connection_credentials: [
      aCredential("night"),
      aCredential("day", { is_default: true }),
      aCredential("account", { authentication_type: "oauth2", is_default: true })
    ]
  },
  { ...ready, hasCredentials: true }
)

/**
 * The toaster is mounted beside the page because some tests look for the text of a toast.
 */
const open = () =>
  mount(
    <>
      <ExampleConnector name="mail" />
      <SivoInternalToaster />
    </>
  )

const section = page.getByRole("region", { name: "Connections" })
/**
 * Finds rows by their menu button. A row that is being renamed or deleted shows a loader instead
 * and is missing from the result until that is over.
 */
const rows = () =>
  section
    .getByRole("button", { name: /^More for/ })
    .elements()
    .map((button) => {
      // Takes the name from between the curly quotes of the button's label, so it can still be
      // read when the badge is in the row.
      const name = /“(.*)”/.exec(button.getAttribute("aria-label")!)![1]!
      // Each list item carries `aria-busy`, whether true or false, which makes it a mark for the
      // row around the button.
      const row = button.closest("[aria-busy]")!
      return row.textContent.includes("In use") ? `${name} in use` : name
    })

async function choose(credential: string, action: string): Promise<void> {
  await section.getByRole("button", { name: `More for “${credential}”` }).click()
  await page.getByRole("menuitem", { name: action }).click()
}

async function share(target: RegExp): Promise<void> {
  // Exact, so that a button whose name merely contains the word is not taken for it.
  await page.getByRole("button", { name: "Share", exact: true }).click()
  await page.getByRole("menuitemradio", { name: target }).click()
}

it("uses one credential of each type, and keeps every row in its place", async () => {
  answerConnector({ connector })
  await open()
  await expect.poll(rows).toEqual(["day in use", "account in use", "night"])
  await choose("night", "Use this one")
  // The new default stays last, where it first appeared, and "account" is still in use because its
  // type was not touched.
  await expect.poll(rows).toEqual(["day", "account in use", "night in use"])
  await expect.element(page.getByText("“night” is in use now")).toBeVisible()

  await choose("day", "Rename")
  await userEvent.fill(page.getByRole("textbox"), "Early shift")
  await userEvent.keyboard("{Enter}")
  await expect.poll(rows).toEqual(["Early shift", "account in use", "night in use"])
})

it("shows a choice at once, and takes it back when the service refuses", async () => {
  // Keeps the service's answer open, so that the test can look at the page between the click and
  // the refusal.
  const answer = Promise.withResolvers<void>()
  answerConnector({ connector, onChange: () => answer.promise })
  await open()
  await choose("night", "Use this one")
  await expect.poll(rows).toEqual(["day", "account in use", "night in use"])
  await expect.element(section.getByText("Saving")).toBeVisible()
  // From here on the earlier state must return: "day" gets its mark back, and both the section and
  // a toast tell of the failure.
  answer.reject(new Error("Refused"))
  await expect.poll(rows).toEqual(["day in use", "account in use", "night"])
  await expect.element(section.getByText("Not saved")).toBeVisible()
  await expect.element(page.getByText("“night” is not in use. Try again.")).toBeVisible()
})

it("is switched off for oneself, and on again", async () => {
  answerConnector({ connector })
  await open()
  // A locator is looked up anew at each use, so it still works after the switch has been drawn
  // again.
  const use = page.getByRole("switch", { name: "Use it in your chats" })
  await expect.element(use).toBeChecked()
  await expect.element(page.getByRole("button", { name: "Start a chat" })).toBeVisible()
  await use.click()
  await expect.element(page.getByRole("button", { name: "Start a chat" })).not.toBeInTheDocument()
  await expect.element(use).not.toBeChecked()
  await use.click()
  await expect.element(page.getByRole("button", { name: "Start a chat" })).toBeVisible()
})

it("shares a connector with the organization, and takes that back", async () => {
  const asked = answerConnector({ connector })
  await open()
  // Picks what is already chosen. The list of calls below has no entry for it, so this must not
  // send anything.
  await share(/^Only you/)
  await share(/^Your organization/)
  await expect.element(page.getByText("Organization", { exact: true })).toBeVisible()
  await share(/^Only you/)
  await expect.element(page.getByText("Only you", { exact: true })).toBeVisible()
  // The pattern leaves out the first letter and so fits both sharing and unsharing, while other
  // recorded calls are ignored. The comparison covers their order, too.
  expect(asked.filter((call) => /hareConnector/.test(call))).toEqual([
    'integrations.shareConnectorToOrganization {"integrationId":"mail"}',
    'integrations.unshareConnectorFromOrganization {"integrationId":"mail"}'
  ])
})
