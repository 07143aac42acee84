/*
 * Shows the composer's lists with hand-made data, so that they can be looked at without a chat.
 * Agents keeps its state in React, Waiting draws the skeletons and the empty search, and Libraries
 * sets four pickers side by side under one navigation provider. The records, the location store
 * and the navigation actions are made once, as the module loads, so the examples hold no copies of
 * their own.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { ChatInputPanelContainer } from "./library-picker/ChatInputPanel.tsx"
import { GoToLibrariesButton } from "./library-picker/GoToLibrariesButton.tsx"
import { LibraryPicker } from "./library-picker/LibraryPicker.tsx"
import { ChatInputAgentItem } from "./list/ChatInputAgentItem.tsx"
import { ChatInputEmptySearch } from "./list/ChatInputEmptyState.tsx"
import { ChatInputList, ChatInputListRoot, ChatInputListSkeleton } from "./list/ChatInputList.tsx"
import { ChatInputListCategoryFilters } from "./list/ChatInputListCategoryFilters.tsx"
import { ChatInputListSearch } from "./list/ChatInputListSearch.tsx"

/**
 * Each record tries another look: one has an avatar, one falls back to the default icon, and one
 * repeats a long word three times without a space, which gives a narrow row nowhere to break. `as
 * const` keeps `is` a literal, which the union of agent types needs.
 */
const agents = [
  {
    is: "wendle-agent",
    id: "letters",
    name: "Cheese letters",
    description: "Answers customers who ask for the price of a whole cheese",
    avatar: { type: "brand_avatar", brand_avatar_id: "cat" }
  },
  { is: "wendle-agent", id: "routes", name: "Routes", description: "Plans the vans of the day" },
  { is: "kelmor-agent", id: "sensors", name: "Kühlraumüberwachungsbeauftragter".repeat(3) }
] as const

const categories = [
  { value: "all", label: "All" },
  { value: "own", label: "Your own" }
] as const

const frame = "flex h-64 w-72 flex-col overflow-clip rounded-card-md bg-overlay ring-1 ring-darker"

function Agents() {
  const [search, setSearch] = useState("")
  const [category, setCategory] = useState<"all" | "own">("all")
  // One id at a time: choosing "routes" replaces "letters", and the mark moves because each row
  // compares its own id with this one.
  const [chosen, setChosen] = useState("letters")
  return (
    <div className={frame}>
      <ChatInputListRoot>
        <ChatInputListSearch search={search} onSearch={setSearch} hasAutoFocus={false} />
        <ChatInputListCategoryFilters
          categories={categories}
          value={category}
          onValueChange={setCategory}
        />
        <ChatInputList>
          {agents.map((agent) => (
            <ChatInputAgentItem
              key={agent.id}
              agent={agent}
              isSelected={agent.id === chosen}
              onSelect={() => setChosen(agent.id)}
            />
          ))}
        </ChatInputList>
      </ChatInputListRoot>
    </div>
  )
}

/**
 * The skeleton is drawn once for each icon size. Booleans can't be React keys, hence the String().
 */
const Waiting = () => (
  <div className="flex flex-wrap gap-4">
    {[false, true].map((hasCompactIcons) => (
      <div key={String(hasCompactIcons)} className={frame}>
        <ChatInputList>
          <ChatInputListSkeleton hasCompactIcons={hasCompactIcons} />
        </ChatInputList>
      </div>
    ))}
    <div className={frame}>
      <ChatInputEmptySearch />
    </div>
  </div>
)

/**
 * The name doubles as the id, and the picker uses ids as keys and values, so names here must
 * differ.
 */
const libraries = ["Contracts", "Cold rooms", "Minutes of the harbour board since 1988"].map(
  (name) => ({ id: name, name })
)

const ignore = () => {}
const movement = { push: ignore, replace: ignore, prefetch: ignore }
/**
 * The links are built on the same `movement` whose functions do nothing, so both ways of moving
 * share one set of stubs.
 */
const actions = { ...movement, ...createAppLinks(movement) }
const store = createAppNavigationLocationStore({ pathname: "/chat", queryString: "" })

/**
 * Null and an empty list are different cases: null draws the loading rows, while [] counts as
 * loaded and brings up the message that nothing was found. `as const` keeps "browse" from widening
 * to string.
 */
const libraryPickers = {
  select: { libraries },
  browse: { libraries, mode: "browse" },
  waiting: { libraries: null },
  nothing: { libraries: [] }
} as const

const Libraries = () => (
  <AppNavigationProvider store={store} actions={actions}>
    <div className="grid max-w-200 grid-cols-[repeat(auto-fit,minmax(15rem,1fr))] items-start gap-4">
      {Object.entries(libraryPickers).map(([name, props]) => (
        <ChatInputPanelContainer key={name}>
          <LibraryPicker {...props} action={<GoToLibrariesButton />} onSelectLibrary={ignore} />
        </ChatInputPanelContainer>
      ))}
    </div>
  </AppNavigationProvider>
)

export default {
  title: "Composer lists",
  examples: { Agents, Waiting, Libraries }
} satisfies GallerySection
