/*
 * Builds the sidebar of the bots' pages: actions and fixed pages on top, then the bots and the
 * projects as rows within one navigation. The entries for fixed pages and bots take their path
 * from codeRoutes and compare it with the current one to show whether they are open. A bot's row
 * adds a menu and a hover card, whose trigger stands within the group around the whole.
 */
import {
  IconBotPlus,
  IconCalendarClock,
  IconFolder,
  IconFolderPlus,
  IconLaptop,
  SivoHoverCardGroup,
  SivoHoverCardTrigger,
  SivoSidebar
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  chonkCard,
  KivetRowContent,
  KivetRows,
  useOskaRowCopy,
  type KivetRowView
} from "../../../bots/faces/index.ts"
import { openBot } from "../../../bots/procedures/index.ts"
import { ChonkRowMenu, openNewChonk } from "../../../places/bots/index.ts"
import {
  codeRoutes,
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { InboxItem } from "../code-sessions/InboxItem.tsx"
import { SearchItem } from "../rows/SearchItem.tsx"
import { SidebarRowsNavigation } from "../rows/SidebarRowsNavigation.tsx"
import { ProjectsList } from "./ProjectsList.tsx"

/** What stands below the tabs while the bots' pages are open. */
export function BotsSidebarContent() {
  const t = useTranslations("Bots.sidebar")
  const { push } = useAppNavigationActions()
  return (
    <SivoHoverCardGroup>
      <SivoSidebar.Menu>
        <SivoSidebar.MenuItem>
          <SivoSidebar.MenuButton icon={IconBotPlus} data-new-kivet onClick={openNewChonk}>
            {t("new_bot")}
          </SivoSidebar.MenuButton>
        </SivoSidebar.MenuItem>
        <SivoSidebar.MenuItem>
          <SivoSidebar.MenuButton
            icon={IconFolderPlus}
            onClick={() => push(`${codeRoutes.bot()}/projects/new`)}
          >
            {t("new_project")}
          </SivoSidebar.MenuButton>
        </SivoSidebar.MenuItem>
        <SearchItem />
        <InboxItem />
        {chiefPages.map(({ name, icon }) => (
          <ChiefPageItem key={name} name={name} icon={icon} />
        ))}
      </SivoSidebar.Menu>
      <SidebarRowsNavigation label={t("bots")}>
        <section aria-label={t("bots")}>
          <SivoSidebar.Menu>
            <KivetRows renderRow={(row) => <KivetRow row={row} />} />
          </SivoSidebar.Menu>
        </section>
        <ProjectsList />
      </SidebarRowsNavigation>
    </SivoHoverCardGroup>
  )
}

/**
 * A name is both the last part of the path and the key of the label, so a new page needs a route
 * and a translation of that name. The const assertion keeps the names as literals and not as plain
 * strings.
 */
const chiefPages = [
  { name: "documents", icon: IconFolder },
  { name: "routines", icon: IconCalendarClock },
  { name: "computer", icon: IconLaptop }
] as const

/**
 * Follows the list, so the props need no change when a page is added.
 */
type ChiefPageItemProps = (typeof chiefPages)[number]

function ChiefPageItem({ name, icon }: ChiefPageItemProps) {
  const t = useTranslations("Bots.sidebar")
  const { push } = useAppNavigationActions()
  const page = `${codeRoutes.bot()}/${name}`
  // Only the exact path counts: a path that goes on below documents leaves its entry inactive.
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === page)
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton icon={icon} isActive={isActive} onClick={() => push(page)}>
        {t(name)}
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}

/**
 * Archiving a bot while its page is open leads to the bots' start; otherwise nothing is pushed and
 * the user stays where they are. The row and its menu open the page through the same openBot.
 */
function KivetRow({ row }: { readonly row: KivetRowView }) {
  const navigation = useAppNavigationActions()
  const copy = useOskaRowCopy()
  const page = codeRoutes.kivet({ botId: row.botId })
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === page)
  return (
    <ChonkRowMenu
      chonk={row}
      onOpenPage={() => openBot(navigation, row.botId)}
      onArchive={() => isActive && navigation.push(codeRoutes.bot())}
    >
      <SivoSidebar.MenuItem>
        <SivoHoverCardTrigger card={chonkCard(row, copy)}>
          <SivoSidebar.MenuButton
            className="h-auto py-1.5"
            isActive={isActive}
            onClick={() => openBot(navigation, row.botId)}
          >
            <KivetRowContent row={row} />
          </SivoSidebar.MenuButton>
        </SivoHoverCardTrigger>
      </SivoSidebar.MenuItem>
    </ChonkRowMenu>
  )
}
