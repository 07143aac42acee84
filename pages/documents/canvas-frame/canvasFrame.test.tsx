/*
 * Checks the arithmetic of the toolbar widths with plain numbers, then mounts the components in a
 * browser and clicks through them. The width tests share one set of items and measurements in
 * which some widths are absent, so the fallbacks are exercised too. The mounted tests collect what
 * the callbacks report in an array and compare it after the clicks.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import {
  IconCheck,
  IconCopy,
  IconDownload,
  PanelContainer
} from "../../base/design-system/index.ts"
import { CanvaControlsBar } from "./CanvaControlsBar.tsx"
import { CanvaPanelBody, CanvaPanelHeader, CanvaTitle } from "./CanvaPanel.tsx"
import { CanvaToolbar } from "./toolbar/CanvaToolbar.tsx"
import { toToolbarItemConfig } from "./toolbar/CanvaToolbarItem.ts"
import { isInAnchorOrItsMenu } from "./toolbar/isInAnchorOrItsMenu.ts"
import {
  calculateTotalWidth,
  calculateWithOverflow,
  chooseToolbarLayout
} from "./toolbar/toolbarWidths.ts"

/**
 * "new" has no entry in the measurements, so asking for it adds neither a width nor a gap.
 */
const items = [
  { id: "copy", showLabel: true },
  { id: "export", showLabel: true },
  { id: "share" },
  { id: "new" }
]
/**
 * "export" may show its label but has no width for it, so it counts as 20 with or without one.
 */
const measurements = {
  items: new Map([
    ["copy", { iconOnlyWidth: 20, withLabelWidth: 60 }],
    ["export", { iconOnlyWidth: 20 }],
    ["share", { iconOnlyWidth: 20, withLabelWidth: 60 }]
  ]),
  toolbarPadding: 8,
  overflowMenuWidth: 24,
  itemSpacing: 2
}

// "share" has no showLabel and counts as 20 even outside compact mode: 8 + 60 + 20 + 2 = 90. With
// kept labels the sum is the same, because "export" falls back to its icon.
it.each([
  { when: "nothing is measured", ids: ["new"], isCompact: false, kept: [], width: 8 },
  { when: "some show labels", ids: ["share", "copy"], isCompact: false, kept: [], width: 90 },
  { when: "only icons show", ids: ["copy", "export"], isCompact: true, kept: [], width: 50 },
  {
    when: "labels are kept",
    ids: ["copy", "export"],
    isCompact: true,
    kept: ["copy", "export"],
    width: 90
  }
])("is $width wide when $when", ({ ids, isCompact, kept, width }) => {
  expect(calculateTotalWidth(ids, isCompact, items, measurements, kept)).toBe(width)
})

it("takes labels away before items, and makes room for the menu", () => {
  const known = items.slice(0, 3)
  // Two icons need 8 + 20 + 20 + 2 = 50. The third item is hidden, so the menu's button adds 2 +
  // 24.
  expect(calculateWithOverflow(["copy", "export"], true, known, measurements)).toBe(76)
  // All three with labels need 8 + 60 + 20 + 20 + 4 = 112. At 111 both labels go, since dropping
  // that of "export" alone saves nothing. The icons need 72. At 71, two icons and the menu would
  // need 76, so only "copy" stays, which fits down to 54.
  const widths = [112, 111, 72, 71, 76 - 22, 0]
  expect(widths.map((width) => chooseToolbarLayout(width, known, measurements))).toEqual([
    { visibleIds: ["copy", "export", "share"], labelledIds: ["copy", "export"] },
    { visibleIds: ["copy", "export", "share"], labelledIds: [] },
    { visibleIds: ["copy", "export", "share"], labelledIds: [] },
    { visibleIds: ["copy"], labelledIds: [] },
    { visibleIds: ["copy"], labelledIds: [] },
    { visibleIds: [], labelledIds: [] }
  ])
})

it("shows what has been copied or exported, and nothing else, as done", () => {
  const icon = {
    dynamic: ({ hasSucceeded }: { hasSucceeded: boolean }) => (hasSucceeded ? IconCheck : IconCopy)
  }
  // "share" gets the same dynamic icon but is not tied to any success flag, and the flag for
  // "export" is left out, which counts as false.
  const icons = ["copy", "export", "share"].map(
    (id) =>
      toToolbarItemConfig({ id, icon, label: id, onSelect() {} }, { hasBeenCopied: true }).icon
  )
  expect(icons).toEqual([IconCheck, IconCopy, IconCopy])
})

it("has every action in a narrow panel, and knows a click in its own menu", async () => {
  const chosen: string[] = []
  const actions = ["Copy", "Export", "Share", "Comment"].map((label) => ({
    id: label,
    label,
    icon: IconDownload,
    showLabel: true,
    onSelect: () => void chosen.push(label)
  }))
  await mount(
    <PanelContainer isFullscreen={false}>
      <div style={{ width: 90, display: "flex", flexDirection: "column" }}>
        <CanvaPanelHeader>
          <CanvaTitle title={"Verylongword".repeat(20)} />
          <CanvaToolbar label="Actions" items={actions} />
        </CanvaPanelHeader>
        <CanvaPanelBody>Text</CanvaPanelBody>
      </div>
    </PanelContainer>
  )
  const bar = page.getByRole("toolbar").element()
  await userEvent.click(page.getByRole("button", { name: "More" }))
  // Items leave the bar from the end, so the last of the four is the first to move into the menu.
  const row = page.getByRole("menuitem", { name: "Comment" })
  expect(isInAnchorOrItsMenu(bar, row.element())).toBe(true)
  // Being in some menu is not enough: the menu has to belong to the given anchor.
  expect(isInAnchorOrItsMenu(document.createElement("div"), row.element())).toBe(false)
  await userEvent.click(row)
  expect(chosen).toEqual(["Comment"])
  expect(bar.scrollWidth).toBeLessThanOrEqual(bar.clientWidth)
})

it("offers the preview only of what has one", async () => {
  const chosen: string[] = []
  const choose = (mode: string) => void chosen.push(mode)
  const unmount = await mount(<CanvaControlsBar type="react" onViewModeChange={choose} />)
  await userEvent.click(page.getByRole("radio", { name: "Preview" }))
  expect(chosen).toEqual(["preview"])
  // The first bar has to be gone, or its radios would be found by the query below.
  unmount()
  await mount(<CanvaControlsBar type="table" onClose={() => choose("closed")} />)
  expect(page.getByRole("radio").elements()).toEqual([])
  await userEvent.click(page.getByRole("button", { name: "Close" }))
  expect(chosen).toEqual(["preview", "closed"])
})
