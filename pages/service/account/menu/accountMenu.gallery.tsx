/*
 * Shows the account menu in the gallery, in the states a person reaches by pressing buttons. Each
 * example first installs canned service answers, then renders the real menu, then presses the
 * listed buttons one after another. Since the menu's parts load lazily, a press waits until its
 * button is in the document. The names to press must therefore match the button texts exactly, or
 * the sequence stays at the missing one.
 */
import { useEffect, useRef, useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { aClientEnv } from "../examples/aClientEnv.ts"
import { answerService } from "../examples/answerService.ts"
import { aSession } from "../examples/aSession.ts"
import { ExampleAccount } from "../examples/ExampleAccount.tsx"
import { ExternalLink } from "../help-links/ExternalLink.tsx"
import { MenuItemWithTooltip } from "../help-links/HelpLinkItem.tsx"
import { AccountMenu } from "./AccountMenu.tsx"

/**
 * Covers the cases a row must handle: an emoji, no icon, and a name too long for the menu's width.
 * Names after the first also serve as ids below, so they have to stay distinct.
 */
const workspaces = [
  ["Studio", "🌊"],
  ["Harbour site", "⚓"],
  ["Bookkeeping", null],
  ["Restoration of the old lighthouse keeper's cottage", "🏠"]
] as const

/**
 * The workspace answer carries no nextCursor, so fetchWorkspaces takes these four rows as the
 * whole list: page 1 gives a total of 0 * 4 + 4 = 4.
 */
const answer = () =>
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "organization.all": () => ({
      items: [
        { id: "tidewater", name: "Tidewater Studio", customDomain: null },
        { id: "halden", name: "Halden Stadtwerke", customDomain: "assist.halden.example" }
      ],
      page: 1,
      pageSize: 20,
      total: 2
    }),
    "workspace.search": () => ({
      items: workspaces.map(([name, icon], index) => ({
        id: index === 0 ? "studio" : name,
        name,
        icon,
        isDefault: index === 0
      }))
    })
  })

interface OpenedProps {
  /** Names of the buttons to press, in their order. */
  readonly press: readonly string[]
}

function Opened({ press }: OpenedProps) {
  // Passed as an initializer, so the answers are in place during the first render, before any
  // child can ask for data.
  useState(answer)
  const isOpened = useRef(false)
  useEffect(() => {
    // The ref survives a second run of the effect, as in React's strict mode, where pressing the
    // trigger again could close the menu.
    if (isOpened.current) return
    isOpened.current = true
    void pressInTurn(press)
  }, [press])
  return (
    <ExampleAccount>
      <div className="flex h-screen w-68 items-end bg-desk p-2">
        <AccountMenu
          switchOrganization={async () => true}
          switchWorkspace={async () => {}}
          onContextSwitchSuccess={() => {}}
        />
      </div>
    </ExampleAccount>
  )
}

async function pressInTurn(names: readonly string[]): Promise<void> {
  for (const name of names) {
    // Looks the button up anew each time, as rendering may replace elements between frames. Either
    // title or aria-label may carry the name.
    const find = () =>
      Array.from(document.querySelectorAll("button")).find(({ title, ariaLabel }) =>
        [title, ariaLabel].includes(name)
      )
    while (!find()) await new Promise(requestAnimationFrame)
    find()?.click()
  }
}

/**
 * Also the first press of each longer path, because the lists can be reached only through the
 * opened menu.
 */
const trigger = "Account of Nora Lindqvist"
const overview = [trigger]
const workspaceList = [trigger, "Change workspace"]
const organizationList = [trigger, "Change organization"]

function HelpLinks() {
  return (
    <div className="w-68">
      <MenuItemWithTooltip tooltip="https://oska.example/terms">
        <span className="px-2 text-ui-sm">Terms of service</span>
      </MenuItemWithTooltip>
      <p className="px-2 text-ui-sm">
        Or write <ExternalLink href="https://oska.example/help">to us</ExternalLink>.
      </p>
    </div>
  )
}

export default {
  title: "Account menu",
  examples: {
    HelpLinks,
    Overview: { Example: () => <Opened press={overview} />, frameHeight: 380 },
    Workspaces: { Example: () => <Opened press={workspaceList} />, frameHeight: 380 },
    Organizations: { Example: () => <Opened press={organizationList} />, frameHeight: 380 }
  }
} satisfies GallerySection
