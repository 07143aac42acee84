/*
 * Shows the project rows in the gallery with invented projects. ExamplePerson answers the list
 * calls with fixed data, and the provider inside it serves ProjectRows as it would a page. The
 * rows are built from the shared parts, and Sidebar sets them in a menu of the sidebar's width.
 */
import type { BotProject } from "#shared/records/bots/BotProject.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { SivoSidebar } from "../../../base/design-system/index.ts"
import { aKivetList } from "../../faces/examples/exampleKivets.ts"
import { ExamplePerson } from "../../procedures/examples/ExamplePerson.tsx"
import { BffProjectsClientProvider } from "../client/BotProjectsProvider.tsx"
import { personOf } from "../room/actors.ts"
import { ProjectMentionPill, ProjectRowEmoji, ProjectRowName } from "./projectRowParts.tsx"
import { ProjectRows } from "./ProjectRows.tsx"

/**
 * The name is the project's id as well, so no two examples may share one.
 */
const aProject = (name: string, change: Partial<BotProject> = {}): BotProject => ({
  projectId: name,
  name,
  emoji: "📁",
  members: [],
  unreadCount: 0,
  mentionCount: 0,
  links: [],
  ...change
})

const viewer = personOf("nora", "Nora")
/**
 * Covers unread posts with and without mentions, a mention alone, a name that has to be cut and a
 * name that is just an emoji. The counts 3 and 12 show a number in the pill, while 1 shows a bare
 * "@".
 */
const projects = [
  aProject("Harbour festival", { emoji: "⛵", unreadCount: 4, mentionCount: 3 }),
  aProject("🌼 Spring menu", { mentionCount: 1 }),
  aProject("Invoices", { unreadCount: 2 }),
  aProject("A name that is much too long for a row of the sidebar", { mentionCount: 12 }),
  aProject("🧀")
]

/**
 * The news stands in text that only screen readers get, since the pill is hidden from them.
 */
const Rows = () => (
  <ExamplePerson
    answers={{ "projects.list": () => ({ projects }), "kivets.list": () => aKivetList() }}
  >
    <BffProjectsClientProvider viewer={viewer}>
      <ProjectRows
        renderRow={({ emoji, name, isUnread, mentionCount, news }) => (
          <SivoSidebar.MenuItem>
            <SivoSidebar.MenuButton>
              <span className="flex min-w-0 items-center gap-2">
                <ProjectRowEmoji emoji={emoji} hasMention={mentionCount > 0} />
                <ProjectRowName name={name} isUnread={isUnread} />
                {mentionCount > 0 && <ProjectMentionPill count={mentionCount} />}
                {news !== null && <span className="sr-only">{news}</span>}
              </span>
            </SivoSidebar.MenuButton>
          </SivoSidebar.MenuItem>
        )}
      />
    </BffProjectsClientProvider>
  </ExamplePerson>
)

/**
 * Rows yields bare menu items, so the menu around them is added here.
 */
const Sidebar = () => (
  <div className="w-sidebar rounded-card-md bg-desk p-2">
    <SivoSidebar.Menu>
      <Rows />
    </SivoSidebar.Menu>
  </div>
)

export default {
  title: "Projects with bots",
  examples: { Rows: { Example: Sidebar, frameHeight: 200 } }
} satisfies GallerySection
