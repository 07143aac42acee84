/*
 * Drives the session toolbar in a real browser against an example session service: it pins a
 * session, archives it and checks that the page is left. The steps build on each other, so their
 * order matters.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExampleCodeAccess } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import {
  aCodeProject,
  ExampleSessions,
  sessionsCalled
} from "../../../shell/sidebar/examples/aSessionService.ts"
import { answerForCodeSidebar } from "../../../shell/sidebar/examples/ExampleCodeSidebar.tsx"
import { ExampleShell, place } from "../../../shell/sidebar/examples/ExampleSidebar.tsx"
import { SessionToolbar } from "./SessionToolbar.tsx"

/**
 * Takes the session from the query, not from a fixed object, so that a change made through the
 * service can come back to the toolbar. Renders nothing until there is data.
 */
function ToolbarOfPage() {
  const { data } = useCodeQuery(({ sessions }) => sessions.byId.queryOptions({ id: "Cut-off" }))
  return data && <SessionToolbar session={data} />
}

it("pins the session from its own page, and archives and leaves it", async () => {
  answerForCodeSidebar()
  await page.viewport(1200, 800)
  // Starts on the session's own address, so that leaving shows as a change to `/code/shop`.
  place.setState({ pathname: "/code/shop/Cut-off", queryString: "" })
  const sessions = new ExampleSessions([aCodeProject("shop")], sessionsCalled("shop", ["Cut-off"]))
  await mount(
    <ExampleShell>
      <ExampleCodeAccess service={sessions.service}>
        <ToolbarOfPage />
      </ExampleCodeAccess>
    </ExampleShell>
  )
  await page.getByRole("button", { name: "Pin" }).click()
  const unpin = page.getByRole("button", { name: "Unpin" })
  await expect.element(unpin).toBeVisible()
  // The label alone doesn't prove that the icon is drawn as active; its fill does.
  expect(getComputedStyle(unpin.element().querySelector("path")!).fill).not.toBe("none")
  await page.getByRole("button", { name: "Archive" }).click()
  await expect.poll(() => place.getState().pathname).toBe("/code/shop")
  // An empty change alters nothing and is used here to read the session back.
  await expect.poll(() => sessions.change("Cut-off", {}).isArchived).toBe(true)
})
