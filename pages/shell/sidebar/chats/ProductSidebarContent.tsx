/*
 * Puts together the sidebar of the Chat and the Work surface, which differ only in the product
 * type handed down. From it and the user's access one base query is built, and the archive and
 * shared queries are variations of it. The main rows share a ChatRowActionsProvider for the base
 * query, while the shelves bring their own. Above the chats by date stand the pinned, projects and
 * tasks sections, in an order and with folds that come from the sidebar preferences.
 */
import { useQuery } from "@tanstack/react-query"
import { Fragment, useEffect, useMemo, useState, type ReactNode } from "react"
import {
  PERMISSIONS,
  PRODUCT_TYPES,
  VISIBILITIES,
  type ProductType
} from "#shared/records/chat/kinds.ts"
import { SivoSidebar, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getPinnedChatQueryParams,
  onChatCreated,
  type ChatHistoryQueryInput
} from "../../../parts/chat-lists/index.ts"
import { useAccess } from "../../../service/account/index.ts"
import {
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated
} from "../../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ChatTitleField } from "../../../talk/chat-actions/index.ts"
import { SidebarJumps } from "../jumps/SidebarJumps.tsx"
import { usePinCreatedChat } from "../pinned/pinHooks.ts"
import { NewProjectButton } from "../projects/NewProjectButton.tsx"
import { ProjectsList } from "../projects/ProjectsList.tsx"
import { useProjects } from "../projects/useProjects.ts"
import { sidebarPrompts } from "../prompts/sidebarPrompts.ts"
import { SidebarPrompts } from "../prompts/SidebarPrompts.tsx"
import { SearchItem } from "../rows/SearchItem.tsx"
import { SidebarRowsNavigation } from "../rows/SidebarRowsNavigation.tsx"
import type { WorkSidebarSection } from "../sections/sectionOrder.ts"
import { SectionDropLine, SectionsProvider } from "../sections/SectionsContext.tsx"
import { SidebarSection } from "../sections/SidebarSection.tsx"
import { useSidebarPreferences } from "../sections/useSidebarPreferences.ts"
import { AllTasksLink, TaskRows, useSidebarTasks } from "../tasks/TaskRows.tsx"
import { useUnreadChats } from "../unread/useUnreadChats.ts"
import { useUnsentChats } from "../unread/useUnsentChats.ts"
import { ChatRowActionsProvider } from "./ChatRowActions.tsx"
import { ChatsSection } from "./ChatsSection.tsx"
import { ChatsShelf } from "./ChatsShelf.tsx"
import { NewChatItem } from "./NewChatItem.tsx"
import { NewPinnedChatButton, PinnedChats } from "./PinnedSection.tsx"
import type { SidebarContentProps } from "./SidebarContentProps.ts"
import { listStaleTimeMs } from "./useChatsList.ts"

/** What stands below the tabs while the chat surface is open. */
export function ChatSidebarContent(props: SidebarContentProps) {
  return <ProductSidebarContent key="chat" productType={PRODUCT_TYPES.CHAT} {...props} />
}

export function WorkSidebarContent(props: SidebarContentProps) {
  return <ProductSidebarContent key="work" productType={PRODUCT_TYPES.WORK} {...props} />
}

interface ProductSidebarContentProps extends SidebarContentProps {
  readonly productType: ProductType
}

function ProductSidebarContent({
  productType,
  hideNewChat,
  newChatMotionLayoutId,
  session
}: ProductSidebarContentProps) {
  useUnreadChats()
  useUnsentChats()
  const pinCreatedChat = usePinCreatedChat(productType)
  // What onChatCreated returns serves as the cleanup, so a changed callback replaces the old one
  // instead of adding a second that would pin the same chat again.
  useEffect(() => onChatCreated(pinCreatedChat), [pinCreatedChat])
  useEffect(() => {
    // Whoever renames a chat types at once.
    const idle = requestIdleCallback(() => void ChatTitleField.preload().catch(() => {}))
    // Leaving before the browser was idle drops the preload. A preload that fails is passed over
    // in silence, as nobody has asked for the field yet.
    return () => cancelIdleCallback(idle)
  }, [])
  return (
    <>
      <SivoSidebar.Menu>
        <NewChatItem
          productType={productType}
          isHidden={hideNewChat}
          motionLayoutId={newChatMotionLayoutId}
        />
        <SearchItem />
      </SivoSidebar.Menu>
      <SidebarJumps>
        <ChatLists productType={productType} />
      </SidebarJumps>
      <SidebarPrompts
        registry={sidebarPrompts}
        eligibilityContext={session}
        storageIdentity={session.user.id}
      />
    </>
  )
}

function ChatLists({ productType }: { readonly productType: ProductType }) {
  const t = useTranslations("Chat.left_panel")
  const history = useChatHistoryInput(productType)
  // Spreads the base query, so a filter by product holds here too: { productType } becomes {
  // productType, chatPermission: READ_ONLY, includeProjectChats: true }. The chats of projects are
  // included because the shelf learns from this list whether it has anything to show; it then
  // leaves them out of its flat list. The memo keeps the object the same between renders for the
  // hooks and memos that depend on it.
  const archive = useMemo(
    () => ({ ...history, chatPermission: PERMISSIONS.READ_ONLY, includeProjectChats: true }),
    [history]
  )
  // Filters by visibility and leaves the permission open, where the archive does the reverse.
  // ChatRowActionsProvider tells the two lists apart by these same fields, so a change here also
  // changes what the menus offer.
  const shared = useMemo(
    () => ({ ...history, chatVisibility: VISIBILITIES.PUBLIC, includeProjectChats: true }),
    [history]
  )
  // The shelves stand outside this provider on purpose of their queries: with the base one, their
  // rows would be offered archive where restore belongs, and delete where unshare does.
  return (
    <SidebarRowsNavigation label={t("chats")}>
      <ChatRowActionsProvider productType={productType} history={history}>
        <Sections productType={productType} history={history} />
        <ChatsSection history={history} />
      </ChatRowActionsProvider>
      <ChatsShelf
        label={t("shared")}
        sidePanelChatMode="shared"
        productType={productType}
        history={shared}
      />
      <ChatsShelf
        label={t("archived")}
        sidePanelChatMode="archived"
        productType={productType}
        history={archive}
      />
    </SidebarRowsNavigation>
  )
}

interface SectionsProps {
  readonly productType: ProductType
  readonly history: ChatHistoryQueryInput
}

/** The parts above the chats by date, in the user's order. Those without rows are missing. */
function Sections({ productType, history }: SectionsProps) {
  const t = useTranslations("Chat.left_panel")
  const { isPending, order, isFolded, setOrder, setFolded } = useSidebarPreferences()
  // The client is passed in, so this query does not depend on a QueryClientProvider above. It
  // shares its stale time with the chat lists. Until it has answered, pinned is undefined and the
  // section is missing.
  const { data: pinned } = useQuery(
    procedureUtils.chat.last.queryOptions(getPinnedChatQueryParams(history), {
      staleTime: listStaleTimeMs
    }),
    queryClient
  )
  const projects = useProjects(history)
  const tasks = useSidebarTasks(productType === PRODUCT_TYPES.WORK)
  // Kept here because two siblings need it: the button in the section's header sets it, and the
  // list in the section's body shows the field and resets it.
  const [isCreatingProject, setIsCreatingProject] = useState(false)
  const pinnedChats = pinned?.items ?? []
  // Holds a key only for sections that are to be shown, since spreading false or undefined adds
  // none. Pinned chats and tasks need at least one entry. Projects only need to have been read: an
  // empty array is truthy, so the section and its button are there for the first project too.
  const sections: Readonly<
    Partial<Record<WorkSidebarSection, { label: string; actions: ReactNode; rows: ReactNode }>>
  > = {
    ...(pinnedChats.length > 0 && {
      pinned: {
        label: t("pinned"),
        actions: <NewPinnedChatButton productType={productType} />,
        rows: <PinnedChats chats={pinnedChats} history={history} />
      }
    }),
    ...(projects && {
      projects: {
        label: t("projects"),
        actions: (
          <NewProjectButton
            onClick={() => {
              // Unfolds first, as the place for the new project is among the rows, which a folded
              // section does not show.
              setFolded("projects", false)
              setIsCreatingProject(true)
            }}
          />
        ),
        rows: (
          <ProjectsList
            projects={projects}
            productType={productType}
            isCreating={isCreatingProject}
            onCreatingChange={setIsCreatingProject}
          />
        )
      }
    }),
    ...(tasks.length > 0 && {
      tasks: { label: t("tasks"), actions: <AllTasksLink />, rows: <TaskRows tasks={tasks} /> }
    })
  }
  // Takes the user's order and leaves out what has no entry above. With the order pinned,
  // projects, tasks and no tasks to show, visible is pinned, projects. The full order goes to
  // SectionsProvider as well, so that a reorder can keep the place of a missing section.
  const visible = order.filter((section) => section in sections)
  const reorder = useSivoStableCallback(setOrder)
  // In another order first, they would jump.
  if (isPending) return null
  // There is a drop line before each section and one after the last, so two sections have lines at
  // the slots 0, 1 and 2.
  return (
    <SectionsProvider order={order} visible={visible} onReorder={reorder}>
      {visible.map((section, slot) => {
        // The assertion holds because visible was filtered by the keys of this very object.
        const { label, actions, rows } = sections[section]!
        return (
          <Fragment key={section}>
            <SectionDropLine slot={slot} />
            <SidebarSection
              section={section}
              label={label}
              isFolded={isFolded(section)}
              onFoldedChange={(isFolded) => setFolded(section, isFolded)}
              actions={actions}
            >
              {rows}
            </SidebarSection>
          </Fragment>
        )
      })}
      <SectionDropLine slot={visible.length} />
    </SectionsProvider>
  )
}

/** Where the user has one product only, its sidebar has all of the chats. */
function useChatHistoryInput(productType: ProductType): ChatHistoryQueryInput {
  // An empty input means no filter by product. With access to both, the Chat sidebar asks for {
  // productType } of its own; with access to Work alone, the input is {} and chats of either
  // product are listed.
  const inputs = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  const { canUseChat, canUseWork } = getUnifiedProductSurfaceFlags(inputs)
  const hasBoth = canUseChat && canUseWork
  // The memo matters beyond this hook: the archive and shared queries and the context value of the
  // row actions all depend on this object's identity, and a new one on each render would renew
  // them all.
  return useMemo(() => (hasBoth ? { productType } : {}), [hasBoth, productType])
}
