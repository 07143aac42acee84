/*
 * Gives the gallery four sample pages: a full one that scrolls, one with editable texts, one that
 * is loading and one with centred content. Each is a self-contained component, and the default
 * export lists them under one title. Only the editable page holds state, because its fields get
 * their value from outside and report changes back.
 */
import { useState } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconDownload, IconMagnifier, IconPlus, IconTrash } from "../icons/actions.tsx"
import { IconGlobe, IconPlug } from "../icons/objects.tsx"
import { SivoInput } from "../input/SivoInput.tsx"
import { SivoInputContainer, SivoInputLeadIcon } from "../input/SivoInputContainer.tsx"
import {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading
} from "../list/SivoListItem.tsx"
import { SivoListGroup, SivoListView } from "../list/SivoListView.tsx"
import { SivoTaskLoader } from "../task-loader/SivoTaskLoader.tsx"
import { PageLayout } from "./PageLayout.ts"

/**
 * The names also serve as React keys, so they must differ from one another. The catalogue lists
 * them twice, the second time with a suffix, which makes ten rows with ten distinct keys.
 */
const names = ["Cold room sensors", "Milk prices", "Supplier contracts", "Harbour market", "Till"]

/** Scrolled down, the title and its actions go up into the bar. */
function Catalogue() {
  // The screen-high frame makes the content scroll inside the layout instead of stretching it,
  // which the move into the bar depends on. The search is written last, after the actions, yet the
  // header sorts its pieces by kind, so their order here does not decide where they stand. Once
  // collapsed, the bar puts Export into the same menu as "Remove all".
  return (
    <PageLayout className="h-screen">
      <PageLayout.TopBar>
        <PageLayout.TopBar.QuickActions>
          <PageLayout.TopBar.CopyLinkAction label="Copy link" copied={false} />
          <PageLayout.TopBar.DocumentationAction label="Guide" href="https://oska.example" />
        </PageLayout.TopBar.QuickActions>
      </PageLayout.TopBar>
      <PageLayout.Header icon={IconPlug}>
        <PageLayout.Header.Title>Connections</PageLayout.Header.Title>
        <PageLayout.Header.Description>
          What the app may read and write for you. Each connection asks before it changes anything.
        </PageLayout.Header.Description>
        <PageLayout.Header.ContextTag title="Project" value="Cold room" copyText="cold-room" />
        <PageLayout.Header.ContextTag title="Owner" value="Marit Solheim" href="#owner" />
        <PageLayout.Header.SecondaryAction icon={IconDownload}>
          Export
        </PageLayout.Header.SecondaryAction>
        <PageLayout.Header.MainActions>
          <SivoButton icon={IconPlus}>Connect</SivoButton>
        </PageLayout.Header.MainActions>
        <PageLayout.Header.MenuActions>
          <PageLayout.Header.MenuAction icon={IconTrash} isDestructive>
            Remove all
          </PageLayout.Header.MenuAction>
        </PageLayout.Header.MenuActions>
        <PageLayout.Header.Search>
          <SivoInputContainer className="w-full">
            <SivoInputLeadIcon icon={IconMagnifier} />
            <SivoInput aria-label="Search connections" placeholder="Search connections" />
          </SivoInputContainer>
        </PageLayout.Header.Search>
      </PageLayout.Header>
      <PageLayout.Content>
        <SivoListView>
          <SivoListGroup>
            {[...names, ...names.map((name) => `${name}, second shop`)].map((name) => (
              <SivoListItem key={name}>
                <SivoListItemLeading isFramed>
                  <IconGlobe />
                </SivoListItemLeading>
                <SivoListItemContent direction="column">
                  <SivoListItemLabel>{name}</SivoListItemLabel>
                  <SivoListItemDescription>Reads every five minutes</SivoListItemDescription>
                </SivoListItemContent>
              </SivoListItem>
            ))}
          </SivoListGroup>
        </SivoListView>
      </PageLayout.Content>
    </PageLayout>
  )
}

/** Title and description are written over where they stand. */
function Editable() {
  // Starting empty shows the error at once. The first character typed makes `title` truthy and
  // clears it; deleting everything brings it back. A single space already counts as a name.
  const [title, setTitle] = useState("")
  const [description, setDescription] = useState("Answers questions about the cold room.")
  return (
    <PageLayout variant="compact">
      <PageLayout.Header icon={null}>
        <PageLayout.Header.Title
          editable
          label="Name"
          placeholder="What should we call it?"
          value={title}
          onValueChange={setTitle}
          error={title ? undefined : "Every bot needs a name."}
        />
        <PageLayout.Header.Description
          editable
          label="Description"
          value={description}
          onValueChange={setDescription}
        />
      </PageLayout.Header>
    </PageLayout>
  )
}

/**
 * The pieces have no content but must still be given, since the header leaves out the blocks for
 * description and search when those elements are absent. No piece sets `skeleton` itself, so the
 * placeholders rely on `isLoading` of the layout. With no icon named, the header also holds back
 * its default one while loading.
 */
function Loading() {
  return (
    <PageLayout isLoading>
      <PageLayout.Header>
        <PageLayout.Header.Title />
        <PageLayout.Header.Description />
        <PageLayout.Header.Search />
      </PageLayout.Header>
    </PageLayout>
  )
}

/**
 * Centring needs spare height: the content grows to fill the fixed frame and places the loader in
 * its middle.
 */
function Centred() {
  return (
    <PageLayout verticalAlign="center" className="h-40">
      <PageLayout.Content>
        <SivoTaskLoader variant="thinking" />
      </PageLayout.Content>
    </PageLayout>
  )
}

/**
 * `satisfies` checks the shape without widening the type. An example is either a bare component or
 * an object that adds a frame height, as for the catalogue.
 */
export default {
  title: "Pages",
  examples: { Catalogue: { Example: Catalogue, frameHeight: 560 }, Editable, Loading, Centred }
} satisfies GallerySection
