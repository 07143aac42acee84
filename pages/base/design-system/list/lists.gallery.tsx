/*
 * These are gallery examples of the list parts: rows with actions, a two-column group under a
 * heading, the loading state, and a list cut to a number of lines. Each example is a component
 * without props that builds its markup from fixed data in this module, so nothing is fetched and
 * no state is kept. The default export hands them to the gallery by name, and `satisfies` checks
 * its shape while keeping the exact type.
 */
import { SivoBadge } from "../badge/SivoBadge.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconDots } from "../icons/actions.tsx"
import { IconFile } from "../icons/files.tsx"
import { IconGlobe, IconPlug } from "../icons/objects.tsx"
import { SivoListTruncator } from "../list-truncator/SivoListTruncator.tsx"
import {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing
} from "./SivoListItem.tsx"
import { SivoListGroup, SivoListHeading, SivoListView } from "./SivoListView.tsx"

/**
 * The names serve as React keys, so they have to differ. Any `state` other than "Ready" disables
 * the row and turns its badge red, as "Held back" does for the third entry.
 */
const connections = [
  { icon: IconPlug, name: "Cold room sensors", text: "Reads every five minutes", state: "Ready" },
  { icon: IconGlobe, name: "Milk prices", text: "The market's page, once a day", state: "Ready" },
  {
    icon: IconFile,
    name: "Supplier contracts",
    text: "Solheim Dairy, 48 files",
    state: "Held back"
  }
]

/**
 * The empty click handler is there so that the rows are given an action, and the button in the
 * trailing part puts a second control inside such a row.
 */
function Rows() {
  return (
    <SivoListView>
      <SivoListGroup>
        {connections.map(({ icon: Icon, name, text, state }) => (
          <SivoListItem key={name} onClick={() => {}} isDisabled={state !== "Ready"}>
            <SivoListItemLeading isFramed>
              <Icon />
            </SivoListItemLeading>
            <SivoListItemContent direction="column">
              <SivoListItemLabel>{name}</SivoListItemLabel>
              <SivoListItemDescription>{text}</SivoListItemDescription>
            </SivoListItemContent>
            <SivoListItemTrailing>
              <SivoBadge color={state === "Ready" ? "green" : "red"}>{state}</SivoBadge>
              <SivoButton
                variant="ghost"
                mode="icon-only"
                icon={IconDots}
                aria-label="More"
                className="-me-1.5"
              />
            </SivoListItemTrailing>
          </SivoListItem>
        ))}
      </SivoListGroup>
    </SivoListView>
  )
}

/**
 * These rows get no `onClick`, unlike those in `Rows`, and the heading sits inside the group,
 * beside the items it names.
 */
function Groups() {
  return (
    <SivoListView>
      <SivoListGroup columns={2}>
        <SivoListHeading>Today</SivoListHeading>
        {["coldroom-march.csv", "floor-plan.png", "ripening-room.csv", "prices.xlsx"].map(
          (name) => (
            <SivoListItem key={name}>
              <SivoListItemLeading>
                <IconFile />
              </SivoListItemLeading>
              <SivoListItemContent>
                <SivoListItemLabel>{name}</SivoListItemLabel>
              </SivoListItemContent>
              <SivoListItemTrailing>212 KB</SivoListItemTrailing>
            </SivoListItem>
          )
        )}
      </SivoListGroup>
    </SivoListView>
  )
}

/**
 * The parts are left without children under `skeleton`. The strings are only keys and are never
 * shown.
 */
function Loading() {
  return (
    <SivoListView skeleton>
      <SivoListGroup>
        {["first", "second"].map((key) => (
          <SivoListItem key={key}>
            <SivoListItemLeading isFramed />
            <SivoListItemContent direction="column">
              <SivoListItemLabel />
              <SivoListItemDescription />
            </SivoListItemContent>
            <SivoListItemTrailing />
          </SivoListItem>
        ))}
      </SivoListGroup>
    </SivoListView>
  )
}

const cheeses = [
  "Fjellost",
  "Bluecap",
  "Butter",
  "Yoghurt",
  "Skyr",
  "Whey",
  "Cream",
  "Brown cheese"
]

/**
 * The same eight badges are drawn twice at one fixed width, first with one line allowed and then
 * with two, so the two cuts can be compared.
 */
function Truncated() {
  return (
    <div className="flex flex-col gap-4">
      {[1, 2].map((lines) => (
        <SivoListTruncator key={lines} lines={lines} className="w-70">
          {cheeses.map((cheese) => (
            <SivoBadge key={cheese}>{cheese}</SivoBadge>
          ))}
        </SivoListTruncator>
      ))}
    </div>
  )
}

export default {
  title: "Lists",
  examples: { Rows, Groups, Loading, Truncated }
} satisfies GallerySection
