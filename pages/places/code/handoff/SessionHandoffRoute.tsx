import { useEffect, useEffectEvent } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useGetSystemDefaultProject } from "../../../coding/projects/index.ts"
import { CodeLoading, ScrollableLandingPageLayout } from "../../../parts/landing/index.ts"
import { useAccountId } from "../../../service/account/index.ts"
import { codeRoutes, useAppNavigation } from "../../../service/navigation/index.ts"
import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { HandoffComposer } from "./HandoffComposer.tsx"
import { HANDOFF_ID_PARAM, handoffHref } from "./handoffHref.ts"
import { HandoffAccess, HandoffLoadError, HandoffStorageError } from "./handoffScreens.tsx"
import { writeSessionHandoff, type HandoffStorage } from "./SessionHandoff.ts"
import { useSessionHandoff } from "./useSessionHandoff.ts"
import { prepareWorkflowFix } from "./workflowFix.ts"

/** Takes a request from elsewhere into a new session. The address names it, or a request that is to be kept. */
export function SessionHandoffRoute() {
  const { pathname, queryString, replace } = useAppNavigation()
  const storage = useHandoffStorage()
  const isHere = pathname === codeRoutes.handoff()
  const id = new URLSearchParams(queryString).get(HANDOFF_ID_PARAM)
  const seed = isHere && !id ? prepareWorkflowFix(queryString) : null

  const keep = useEffectEvent(() => {
    const newId = crypto.randomUUID()
    // Its page says so when it was not written.
    if (seed) writeSessionHandoff(storage, newId, { ...seed, submittedDraft: null })
    replace(handoffHref(newId))
  })
  const isNew = seed !== null
  useEffect(() => {
    if (isNew) keep()
  }, [isNew])

  if (id) return <Handoff key={id} id={id} storage={storage} />
  return seed || !isHere ? <CodeLoading /> : <SurfaceRouteNotFound />
}

/** Each account has its own. */
function useHandoffStorage(): HandoffStorage {
  const accountId = useAccountId()
  const own = (key: string): string => `${key} ${accountId}`
  return {
    getItem: (key) => localStorage.getItem(own(key)),
    setItem: (key, value) => localStorage.setItem(own(key), value),
    removeItem: (key) => localStorage.removeItem(own(key))
  }
}

interface HandoffProps {
  readonly id: string
  readonly storage: HandoffStorage
}

function Handoff({ id, storage }: HandoffProps) {
  const t = useTranslations("Code.handoff")
  const { replace } = useAppNavigation()
  const { handoff, hasStorageError, progress } = useSessionHandoff(id, storage)
  const project = useGetSystemDefaultProject()
  const source = handoff?.source ?? ""
  if (!handoff || hasStorageError) return <HandoffStorageError id={id} source={source} />
  return (
    <HandoffAccess id={id} source={source}>
      {project.data ? (
        <ScrollableLandingPageLayout
          header={
            <div className="flex flex-col gap-1.5">
              <h1 className="text-title-lg text-balance">{t("title")}</h1>
              <p className="text-ui-md text-balance text-muted">{t("description")}</p>
            </div>
          }
          composer={
            // All that a link has brought can be read before it is sent: the page scrolls, not the field.
            <div className="min-w-0 [&_.composer-editor]:max-h-none">
              <HandoffComposer
                id={id}
                project={project.data}
                progress={progress}
                onCreated={({ projectId, id: sessionId }) =>
                  replace(codeRoutes.session({ projectId, sessionId }))
                }
              />
            </div>
          }
        />
      ) : project.isError ? (
        <HandoffLoadError
          id={id}
          source={source}
          isFetching={project.isFetching}
          onRetry={() => void project.refetch()}
        />
      ) : (
        <CodeLoading />
      )}
    </HandoffAccess>
  )
}
