/*
 * Drives the overview and the store in a real browser, as a user would. The first test runs in
 * both forms and checks that a long list is drawn only in part, yet can be searched and filtered
 * as a whole. The second fills in the store's form, first badly and then well, and compares what
 * reaches the add function.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { aConnector, ready } from "../../parts/connectors/examples/aConnector.ts"
import { aTemplate } from "../../parts/connectors/examples/aTemplate.ts"
import { ExampleConnections } from "../../parts/connectors/examples/ExampleConnections.tsx"
import { ConnectionsMarketplaceRoute } from "./marketplace/ConnectionsMarketplaceRoute.tsx"
import { ConnectionsOverviewV2 } from "./overview/ConnectionsOverviewV2.tsx"

// The number of rows in sight depends on the window, so its size is fixed before each test.
beforeEach(() => page.viewport(1100, 800))

/**
 * Looks the rows up anew at each call, because the list replaces them while it is searched.
 */
const rows = () => page.getByRole("link", { name: /^Pier/ }).elements()

it.each([true, false])(
  "finds one of 500 connectors, and draws those in sight: %s",
  async (isUnified) => {
    const connectors = Array.from({ length: 500 }, (_, index) =>
      aConnector({ name: `pier_${index}` }, index < 3 ? ready : {})
    )
    await mount(
      <ExampleConnections connectors={connectors} isUnified={isUnified}>
        <div style={{ height: 800, display: "flex", flexDirection: "column" }}>
          <ConnectionsOverviewV2 />
        </div>
      </ExampleConnections>
    )
    await expect.element(page.getByRole("tab", { name: "All 500" })).toBeVisible()
    // All 500 are counted in the tab, but fewer than 60 may be in the document. A list that draws
    // everything fails here.
    expect(rows().length).toBeLessThan(60)
    await userEvent.fill(page.getByRole("searchbox"), "pier 499")
    await expect.poll(() => rows().map(({ textContent }) => textContent)).toEqual(["Pier 499"])
    // No connector is called that, so the search comes up empty and offers the button that leads
    // back to all. "Yours" then counts the three made ready above, with index 0 to 2.
    await userEvent.fill(page.getByRole("searchbox"), "quay")
    await userEvent.click(page.getByRole("button", { name: "Show all connectors" }))
    await userEvent.click(page.getByRole("tab", { name: "Yours 3" }))
    await expect.poll(() => rows().length).toBe(3)
  }
)

it("adds what was chosen in the store, once it knows enough", async () => {
  const sent: unknown[] = []
  const token = { key: "token", type: "secret" } as const
  await mount(
    <ExampleConnections
      queryString="port=7&token=x"
      templates={[
        aTemplate({ auth_type: "HTTP", parameters: [{ key: "port", type: "text" }, token] }),
        aTemplate({ id: "tide", name: { en: "Tides" }, is_coming_soon: true })
      ]}
      add={(input) => {
        sent.push(input)
        return aConnector({}, ready)
      }}
    >
      <ConnectionsMarketplaceRoute />
    </ExampleConnections>
  )
  // Force clicks even where the element would not take a click. A template that is still to come
  // must open nothing, or the next click would not reach "Ferry Times".
  await userEvent.click(page.getByText("Tides"), { force: true })
  await userEvent.click(page.getByText("Ferry Times"))
  const connect = page.getByRole("button", { name: "Connect" })
  // Two spaces count as no name. The token is missing too, although the query string has one: only
  // the port is taken from there.
  await userEvent.fill(page.getByRole("textbox", { name: "Name" }), "  ")
  await userEvent.click(connect)
  await expect.element(page.getByText("Give it a name.")).toBeVisible()
  await expect.element(page.getByText("Fill this in.")).toBeVisible()
  expect(sent).toEqual([])

  // The spaces around the name are gone in what is sent: " Ferries " becomes "Ferries".
  await userEvent.fill(page.getByRole("textbox", { name: "Name" }), " Ferries ")
  await userEvent.fill(page.getByLabelText("Token", { exact: true }), "pier-7")
  await userEvent.click(connect)
  await expect
    .poll(() => sent)
    .toEqual([
      {
        integrationId: "ferry",
        visibility: "PRIVATE",
        title: "Ferries",
        description: "When the ferries leave",
        parameters: { port: "7", token: "pier-7" }
      }
    ])
})
