/*
 * Runs the plugin section and the plugin page in a real browser against an example host whose
 * answers each test controls. Presses go through the rendered switches, links and buttons. What
 * comes back is checked in the page, in the moves collected by onMove or in the changes that
 * reached onSwitch. Expectations are polled where an answer arrives later.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { useLocalPluginDirectory, getTitles } from "../../../parts/plugins/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { composerDrafts, getNewSessionDraftName, readDraft } from "../../../talk/composer/index.ts"
import { aLocalPlugin, aPluginConnector } from "./examples/aLocalPlugin.ts"
import {
  ExampleLocalPlugins,
  type ExampleLocalPluginsProps
} from "./examples/ExampleLocalPlugins.tsx"
import { LocalPluginsSection } from "./list/LocalPluginsSection.tsx"
import { LocalPluginPage } from "./page/LocalPluginPage.tsx"

beforeEach(() => page.viewport(1100, 800))

/**
 * The paragraph proves that rendering has happened even when the section itself stays empty. The
 * toaster has to be mounted for the messages about failed switches to appear.
 */
const openSection = (props: Omit<ExampleLocalPluginsProps, "children">) =>
  mount(
    <ExampleLocalPlugins {...props}>
      <p>Above the plugins</p>
      <LocalPluginsSection />
      <SivoInternalToaster />
    </ExampleLocalPlugins>
  )

const switchOf = (name: string) => page.getByRole("switch", { name: `Use ${name}` })
/**
 * Reads the switches in document order, so one comparison covers both their positions and the
 * order of the rows.
 */
const switches = () =>
  page
    .getByRole("switch")
    .elements()
    .map((element) => `${element.ariaLabel} ${element.ariaChecked}`)

/**
 * A plain error without refusal data, so the section reports a failure and does not ask about
 * other plugins.
 */
const refuse = () => {
  throw new Error("Refused")
}

const harbour = aLocalPlugin()
const mail = aLocalPlugin({ name: "mail", displayName: "Mail" })

it("shows nothing where no host keeps plugins", async () => {
  await openSection({ plugins: [harbour], kinds: ["cloud-sandbox"] })
  await expect.element(page.getByText("Above the plugins")).toBeVisible()
  // Until the host has answered, rows are kept free.
  await expect
    .poll(() => page.getByRole("region", { name: "On this computer" }).elements())
    .toEqual([])
})

it("can be read again when nobody answered", async () => {
  // Passed as a function, so the host sees the new value on the next request without being mounted
  // again.
  let isDown = true
  await openSection({ plugins: [harbour], isDown: () => isDown })
  await expect.element(page.getByText("The plugins couldn’t be loaded.")).toBeVisible()
  isDown = false
  await page.getByRole("button", { name: "Try again" }).click()
  await expect.element(switchOf("Harbour")).toBeVisible()
})

/**
 * The hook needs the providers around it, hence a component. A name that no plugin has, such as
 * “gone”, is given back as it is.
 */
function Names() {
  const directory = useLocalPluginDirectory({ isEnabled: true })
  return getTitles(directory, ["harbour", "mail", "gone"]).join(", ")
}

it("names plugins for whoever mentions them", async () => {
  await mount(
    <ExampleLocalPlugins plugins={[harbour, mail]}>
      <Names />
    </ExampleLocalPlugins>
  )
  await expect.element(page.getByText("Harbour, Mail, gone")).toBeVisible()
})

it("switches at once, in the order of the presses, and leaves the rows in place", async () => {
  const sent: string[] = []
  // One promise answers all the switches, so the first change stays under way until the test lets
  // it go.
  const answer = Promise.withResolvers<void>()
  const onSwitch = ({ name, enabled }: { readonly name: string; readonly enabled: boolean }) => {
    sent.push(`${name} ${enabled}`)
    return answer.promise
  }
  await openSection({ plugins: [harbour, mail], onSwitch })
  await switchOf("Harbour").click()
  await expect.poll(switches).toEqual(["Use Harbour false", "Use Mail true"])
  await switchOf("Harbour").click()
  await switchOf("Harbour").click()
  // Three presses make false, true, false. The switch already shows the last, while only the first
  // has been sent. Harbour also keeps its place above Mail, though what is on would sort first.
  await expect.poll(switches).toEqual(["Use Harbour false", "Use Mail true"])
  expect(sent).toEqual(["harbour false"])
  answer.resolve()
  // The waiting changes go out one after another once the first is answered; sent together, they
  // could arrive in another order and leave the wrong state behind.
  await expect.poll(() => sent).toEqual(["harbour false", "harbour true", "harbour false"])
  await expect.poll(switches).toEqual(["Use Harbour false", "Use Mail true"])
})

// Two failures in a row must each keep their own message and put back their own switch.
it("says so for each switch that fails, and puts it back", async () => {
  await openSection({ plugins: [harbour, mail], onSwitch: refuse })
  await switchOf("Harbour").click()
  await switchOf("Mail").click()
  await expect.element(page.getByText("Harbour couldn’t be switched off. Try again.")).toBeVisible()
  await expect.element(page.getByText("Mail couldn’t be switched off. Try again.")).toBeVisible()
  await expect.poll(switches).toEqual(["Use Harbour true", "Use Mail true"])
})

it("asks before another plugin goes off for it", async () => {
  // These fields are what turns a refusal into a question: a namespace collision, with the names
  // of the plugins that stand in the way.
  const refusal = {
    reason: "config_change_refused",
    configChangeReason: "namespace_collision",
    collidesWith: ["mail"]
  }
  // Refuses the plain change and accepts the same one once it says that colliding plugins may go
  // off.
  const onSwitch = (change: { readonly turnOffCollisions?: boolean }) => {
    if (change.turnOffCollisions) return
    throw new TRPCClientError("Refused", {
      result: { error: { message: "", code: -32_000, data: refusal } } as never
    })
  }
  await openSection({ plugins: [{ ...harbour, enabled: false }, mail], onSwitch })
  await switchOf("Harbour").click()
  await expect.element(page.getByText("Switch off Mail for it?")).toBeVisible()
  // Names match by substring unless exact is set, which keeps this to the button called just
  // “Switch”.
  await page.getByRole("button", { name: "Switch", exact: true }).click()
  await expect.poll(() => switchOf("Harbour").element().ariaChecked).toBe("true")
})

it("leads to the connector that a plugin waits for, and looks again on the way back", async () => {
  const pushed: string[] = []
  // The test keeps hold of this array and later replaces its item, so the next read finds another
  // status in the same plugin.
  const connectors = [aPluginConnector()]
  await openSection({
    plugins: [aLocalPlugin({ connectors })],
    onMove: (href) => pushed.push(href)
  })
  const connect = page.getByRole("link", { name: "Connect Harbour mail" })
  await connect.click()
  expect(pushed).toEqual(["/connections/harbour_mail"])
  // Meanwhile, in the browser.
  connectors[0] = aPluginConnector({ status: "connected" })
  // Returning to the window prompts the new read. A connected connector no longer has to be
  // connected, so its link goes away.
  window.dispatchEvent(new Event("focus"))
  await expect.poll(() => connect.elements()).toEqual([])
})

it("lets a plugin be tried with a text that nothing sends", async () => {
  const pushed: string[] = []
  await mount(
    <ExampleLocalPlugins plugins={[harbour]} onMove={(href) => pushed.push(href)}>
      <LocalPluginPage address={harbour} />
    </ExampleLocalPlugins>
  )
  await page.getByRole("button", { name: "Try it" }).click()
  // The plus signs are spaces, and the last one leaves room to type on. The text travels as a
  // draft in the address.
  expect(pushed).toEqual(["/code?draft=Use+the+plugin+Harbour+to+"])
})

it("lets a project's plugin be tried in that project", async () => {
  const pushed: string[] = []
  const ofShop = aLocalPlugin({ projectId: "shop" })
  await mount(
    <ExampleLocalPlugins plugins={[ofShop]} onMove={(href) => pushed.push(href)}>
      <LocalPluginPage address={ofShop} />
    </ExampleLocalPlugins>
  )
  const tryIt = page.getByRole("button", { name: "Try it" })
  await tryIt.click()
  // The second press checks that the draft is not written twice: below, it still holds a single
  // text.
  await tryIt.click()
  await expect.poll(() => pushed).toEqual(["/code/shop", "/code/shop"])
  // For a plugin of a project the text is stored under that project's draft name, and the address
  // carries none of it.
  const draft = composerDrafts(aSession()).read(getNewSessionDraftName("shop"))
  expect(draft && readDraft(draft).message).toEqual([
    { type: "text", content: "Use the plugin Harbour to " }
  ])
})

it("never makes a link of an address that runs something", async () => {
  await mount(
    <ExampleLocalPlugins plugins={[harbour]} details={{ homepage: "javascript:alert(1)" }}>
      <LocalPluginPage address={harbour} />
    </ExampleLocalPlugins>
  )
  // Waits for the page to be up first, because an empty page would also have no “Website”.
  await expect.element(page.getByText("The harbour office")).toBeVisible()
  expect(page.getByText("Website").elements()).toEqual([])
})
