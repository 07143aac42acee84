/*
 * Runs the page layout in a real browser and follows one header as it scrolls out of sight,
 * checking what the top bar shows before and after.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoButtonLeadIcon } from "../button/SivoButtonIcons.tsx"
import { mount } from "../gallery/mount.tsx"
import { IconDownload } from "../icons/actions.tsx"
import { PageLayout } from "./PageLayout.ts"

// The frame is 300 pixels high and the content 800, so there is enough to scroll for the title row
// to leave the view.
it("names the page in the top bar, which takes its actions when the header scrolls away", async () => {
  await mount(
    <PageLayout style={{ height: 300 }}>
      <PageLayout.TopBar data-testid="bar" />
      <PageLayout.Header>
        <PageLayout.Header.Title>Connections</PageLayout.Header.Title>
        <PageLayout.Header.SecondaryAction>
          <SivoButtonLeadIcon icon={IconDownload} />
          Export
        </PageLayout.Header.SecondaryAction>
        <PageLayout.Header.MainActions>
          <SivoButton>Connect</SivoButton>
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content>
        <p style={{ height: 800 }}>Cold room sensors</p>
      </PageLayout.Content>
    </PageLayout>
  )
  const bar = page.getByTestId("bar")
  await expect.element(bar).toHaveTextContent("Connections")
  // While the header is in sight the bar holds the title text alone, without its actions.
  expect(bar.getByRole("button").elements()).toEqual([])
  // Aligning the paragraph's end with the view pushes the header out; its observer reports that
  // later, so the next check has to wait and retry.
  page.getByText("Cold room sensors").element().scrollIntoView({ block: "end" })
  await expect.element(bar).toHaveTextContent("ConnectionsConnect")
  // The one in the header is still there, but out of reach.
  expect(page.getByRole("button", { name: "Connect" }).elements()).toHaveLength(1)
  // No menu actions were given, yet the bar has a menu: the secondary action moves into it there.
  await userEvent.click(bar.getByRole("button", { name: "More actions" }))
  await expect.element(page.getByRole("menuitem")).toHaveTextContent("Export")
})
