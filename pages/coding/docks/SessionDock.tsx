import { useMemo, type ReactNode } from "react"
import { codeSessionScope, type OskaModuleScope } from "#shared/desktop/modules/index.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { BrowserWebLinks } from "../../panels/browser/index.ts"
import {
  createPanelNewTabContribution,
  ModuleRenderersContext,
  PanelDockProvider,
  useModulePanels,
  useScopedModulePanelRequests,
  type ModulePanelEntry,
  type PanelContribution
} from "../../panels/dock/index.ts"
import { useAccountId } from "../../service/account/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { useMcpAppPanelContribution } from "../live-apps/index.ts"
import { findSessionInCache, isOptimisticSessionId } from "../session-records/index.ts"
import { useCodeSession } from "../session/index.ts"
import { createDebugContribution } from "./debug/createDebugContribution.tsx"
import { SessionLinks } from "./links/SessionLinks.tsx"
import { useOutputPanelContribution, useOutputPreviewContribution } from "./outputs/outputTabs.tsx"
import { useBackgroundProcessPanelContribution } from "./processes/backgroundProcessTabs.tsx"
import { SessionDockMenus } from "./SessionDockMenus.tsx"
import { sessionModules } from "./sessionModules.ts"
import { ModulePanelShortcuts } from "./shortcuts/ModulePanelShortcuts.tsx"

export interface SessionDockProps {
  readonly projectId: string
  readonly sessionId: string
  /** Undefined until it is known. */
  readonly session: CodeSession | undefined
  /** A session that can't be shown has nothing beside it. */
  readonly hasFailed: boolean
  /** It stands within a page that has panels of its own, and has none. */
  readonly isWithinPage?: boolean
  readonly children: ReactNode
}

/** What people open beside a session. Inside stand its `SessionDockBar` and a `PanelLayout`. */
export function SessionDock(props: SessionDockProps) {
  return (
    <ModuleRenderersContext value={sessionModules}>
      <Dock {...props} />
    </ModuleRenderersContext>
  )
}

const noContributions: readonly PanelContribution[] = []
const noModulePanels: readonly ModulePanelEntry[] = []

function Dock({
  projectId,
  sessionId,
  session,
  hasFailed,
  isWithinPage = false,
  children
}: SessionDockProps) {
  const accountId = useAccountId()
  // One that is being made has no place yet in which anything could be kept.
  const isThere = !isOptimisticSessionId(sessionId) && !hasFailed && !isWithinPage
  // The list that led here knows it at once: panels that come and go again would be taken for real ones.
  const hostKind = (session ?? findSessionInCache(queryClient, sessionId))?.currentHostKind
  const isLocal = hostKind === undefined || hostKind === "local"
  const scope = useMemo(() => codeSessionScope(sessionId), [sessionId])
  const allModulePanels = useModulePanels(sessionId)
  // Only a session of this machine has a folder and a shell here.
  const modulePanels = isThere && isLocal ? allModulePanels : noModulePanels
  const contributions = useContributions(projectId, sessionId, modulePanels)
  return (
    <PanelDockProvider
      contributions={isThere ? contributions : noContributions}
      scopeId={`${accountId} ${sessionId}`}
      storageKey={isThere ? `session panels ${accountId} ${sessionId}` : null}
    >
      <SessionLinks sessionId={sessionId} cwd={(isLocal && session?.cwd) || null}>
        <BrowserWebLinks scope={scope} isOffered={modulePanels.length > 0}>
          {isWithinPage ? (
            children
          ) : (
            <SessionDockMenus projectId={projectId} session={session}>
              <ModulePanelShortcuts modulePanels={modulePanels} />
              <PanelRequests scope={scope} modulePanels={modulePanels} />
              {children}
            </SessionDockMenus>
          )}
        </BrowserWebLinks>
      </SessionLinks>
    </PanelDockProvider>
  )
}

function useContributions(
  projectId: string,
  sessionId: string,
  modulePanels: readonly ModulePanelEntry[]
): readonly PanelContribution[] {
  const t = useTranslations("Code.session.debug")
  const { subscriptionError } = useCodeSession()
  const processes = useBackgroundProcessPanelContribution()
  const outputs = useOutputPanelContribution()
  const preview = useOutputPreviewContribution(sessionId)
  const app = useMcpAppPanelContribution()
  return useMemo(
    () => [
      createPanelNewTabContribution(),
      ...modulePanels.map(({ contribution }) => contribution),
      processes,
      outputs,
      preview,
      app,
      createDebugContribution(t, projectId, subscriptionError)
    ],
    [modulePanels, processes, outputs, preview, app, t, projectId, subscriptionError]
  )
}

interface PanelRequestsProps {
  readonly scope: OskaModuleScope
  readonly modulePanels: readonly ModulePanelEntry[]
}

/** The session's agent and its modules open panels, too. */
function PanelRequests({ scope, modulePanels }: PanelRequestsProps) {
  useScopedModulePanelRequests(scope, modulePanels)
  return null
}
