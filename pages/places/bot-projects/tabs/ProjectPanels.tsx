import { useEffect, useEffectEvent, useMemo, type ReactNode } from "react"
import {
  IconApplications,
  IconFile,
  IconFolder,
  IconMsg,
  IconUsers2,
  useSivoSidebar
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  isSidePanelBesideMainColumn,
  useOpenAgentPanelOnFirstVisit
} from "../../../bots/procedures/index.ts"
import {
  createPanelNewTabContribution,
  isPanelGroupVisible,
  listGroups,
  OnceSeen,
  PanelDockProvider,
  PanelLayout,
  usePanelSnapshot,
  type PanelContribution
} from "../../../panels/dock/index.ts"
import { BotLinkOpener } from "../../../parts/links/index.ts"
import { useAccountId } from "../../../service/account/index.ts"
import type { AskedParam } from "../../../service/navigation/index.ts"
import { ProjectAppTab } from "./app/ProjectAppTab.tsx"
import { DriveTab } from "./DriveTab.tsx"
import { DriveFileTab, PostedFileTab } from "./file/FileTab.tsx"
import { ProjectTab } from "./project/ProjectTab.tsx"
import { ProjectDockMenus } from "./ProjectDockMenus.tsx"
import {
  parseAppInstanceId,
  parseFileInstanceId,
  PROJECT_PANEL_KIND,
  tabInputOf,
  threadMessageIdOf
} from "./projectTargets.ts"
import { AppTabTitle, FileTabTitle, ProjectTabTitle, ThreadTabTitle } from "./tabTitles.tsx"
import { ThreadTab } from "./ThreadTab.tsx"
import { ShownThreadContext, useOpenProjectPanel } from "./useOpenProjectPanel.ts"

interface ProjectPanelsProps {
  readonly projectId: string
  readonly userId: string
  /** A link has led to this thread. */
  readonly askedThread: AskedParam | null
  /** The room. */
  readonly children: ReactNode
}

/** What people open beside a room. */
export function ProjectPanels({ projectId, userId, askedThread, children }: ProjectPanelsProps) {
  const accountId = useAccountId()
  return (
    <PanelDockProvider
      contributions={useContributions()}
      scopeId={`${accountId} ${projectId}`}
      storageKey={`bot project panels ${accountId} ${projectId}`}
    >
      <BotLinkOpener>
        <ProjectDockMenus>
          <OpenProjectTabOnFirstVisit userId={userId} projectId={projectId} />
          <OpenAskedThread asked={askedThread} />
          <ShownThread>
            <PanelLayout>{children}</PanelLayout>
          </ShownThread>
        </ProjectDockMenus>
      </BotLinkOpener>
    </PanelDockProvider>
  )
}

function useContributions(): readonly PanelContribution[] {
  const t = useTranslations("Bots.project_tabs")
  return useMemo(() => {
    const shared = { preferredEdge: "right", restoreOn: "reload" } as const
    return [
      createPanelNewTabContribution(),
      {
        ...shared,
        kind: PROJECT_PANEL_KIND.project,
        label: t("project"),
        icon: <IconUsers2 size={16} />,
        createTab: () => tabInputOf({ kind: "project" }),
        canCreate: hasNone(PROJECT_PANEL_KIND.project),
        renderTabTitle: ({ tabId }) => <ProjectTabTitle tabId={tabId} />,
        render: () => <ProjectTab />
      },
      {
        ...shared,
        kind: PROJECT_PANEL_KIND.drive,
        label: t("files"),
        icon: <IconFolder size={16} />,
        createTab: () => ({ ...tabInputOf({ kind: "drive" }), title: t("files") }),
        canCreate: hasNone(PROJECT_PANEL_KIND.drive),
        renderTabTitle: () => t("files"),
        render: () => <DriveTab />
      },
      {
        ...shared,
        kind: PROJECT_PANEL_KIND.thread,
        label: t("thread"),
        icon: <IconMsg size={16} />,
        renderTabTitle: ({ tabId }) => <ThreadTabTitle tabId={tabId} />,
        render({ instanceId, visible }) {
          const messageId = threadMessageIdOf({ instanceId })
          return messageId && <ThreadTab messageId={messageId} isVisible={visible} />
        }
      },
      {
        ...shared,
        kind: PROJECT_PANEL_KIND.app,
        label: t("app"),
        icon: <IconApplications size={16} />,
        renderTabTitle: ({ tabId }) => <AppTabTitle tabId={tabId} />,
        render({ tabId, instanceId, visible }) {
          const target = parseAppInstanceId(instanceId)
          return (
            target && (
              <OnceSeen isSeen={visible}>
                <ProjectAppTab tabId={tabId} {...target} />
              </OnceSeen>
            )
          )
        }
      },
      {
        ...shared,
        kind: PROJECT_PANEL_KIND.file,
        label: t("file"),
        icon: <IconFile size={16} />,
        renderTabTitle: ({ tabId }) => <FileTabTitle tabId={tabId} />,
        render({ instanceId }) {
          const target = parseFileInstanceId(instanceId)
          if (target?.kind === "doc") return <DriveFileTab path={target.path} />
          return target && <PostedFileTab messageId={target.messageId} uri={target.uri} />
        }
      }
    ]
  }, [t])
}

const hasNone =
  (kind: string): NonNullable<PanelContribution["canCreate"]> =>
  (openTabs) =>
    openTabs.every((tab) => tab.kind !== kind)

interface FirstVisitProps {
  readonly userId: string
  readonly projectId: string
}

/** Whoever comes for the first time sees what the project is about. */
function OpenProjectTabOnFirstVisit({ userId, projectId }: FirstVisitProps) {
  const open = useOpenProjectPanel()
  const isSidebarOpen = useSivoSidebar({ required: false })?.open ?? false
  useOpenAgentPanelOnFirstVisit({
    userId,
    botId: `project:${projectId}`,
    hasRoomBesideThread: () => isSidePanelBesideMainColumn(isSidebarOpen),
    onFirstVisit: () => void open({ kind: "project" })
  })
  return null
}

function OpenAskedThread({ asked }: { readonly asked: AskedParam | null }) {
  const open = useOpenProjectPanel()
  const openThread = useEffectEvent((messageId: string) => void open({ kind: "thread", messageId }))
  useEffect(() => {
    if (asked) openThread(asked.value)
  }, [asked])
  return null
}

/** Lists of threads mark the one that stands beside them. */
function ShownThread({ children }: { readonly children: ReactNode }) {
  const shownId = usePanelSnapshot(({ state, view }) => {
    const shown = listGroups(state.root).flatMap((group) => {
      const tab = state.tabs.get(group.activeTabId ?? "")
      const isShown = tab?.kind === PROJECT_PANEL_KIND.thread && isPanelGroupVisible(view, group.id)
      return isShown ? [{ tab, isActive: group.id === state.lastFocusedGroupId }] : []
    })
    const { tab } = shown.find(({ isActive }) => isActive) ?? shown[0] ?? {}
    return tab ? threadMessageIdOf(tab) : null
  })
  return <ShownThreadContext value={shownId}>{children}</ShownThreadContext>
}
