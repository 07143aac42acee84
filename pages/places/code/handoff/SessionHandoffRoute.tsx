/*
 * Leads a link to a composer in two steps. A request that comes without an id is parsed, stored
 * under a fresh id, and the address is replaced by one that names it. An address with an id opens
 * that stored handoff, and once the default project is there its composer is shown. When the
 * session has been created, the address is replaced again by the session's own.
 */
import { useEffect, useEffectEvent } from "react"
import { z } from "zod"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useGetSystemDefaultProject } from "../../../coding/projects/index.ts"
import { CodeLoading, ScrollableLandingPageLayout } from "../../../parts/landing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { tryCodeAgain } from "../../../service/code-procedures/index.ts"
import { kept, useIsLoaded } from "../../../service/kept/index.ts"
import { codeRoutes, useAppNavigation } from "../../../service/navigation/index.ts"
import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { HandoffComposer } from "./HandoffComposer.tsx"
import { HANDOFF_ID_PARAM, handoffHref } from "./handoffHref.ts"
import { HandoffAccess, HandoffLoadError, HandoffStorageError } from "./handoffScreens.tsx"
import { writeSessionHandoff, type HandoffStorage } from "./SessionHandoff.ts"
import { useSessionHandoff } from "./useSessionHandoff.ts"
import { prepareWorkflowFix } from "./workflowFix.ts"

const handoffs = kept("handoffs", z.string(), { limit: 50, of: "organization" })

/** Takes a request from elsewhere into a new session. The address names it, or a request that is to be kept. */
export function SessionHandoffRoute() {
  const { pathname, queryString, replace } = useAppNavigation()
  const entries = handoffs(useAuthenticatedSession().session)
  const isLoaded = useIsLoaded(entries)
  // Gives the kept entries the shape of web storage, where a missing item is null and not
  // undefined.
  const storage: HandoffStorage = {
    getItem: (key) => entries.read(key) ?? null,
    setItem: (key, text) => entries.write(key, text),
    removeItem: (key) => entries.forget(key)
  }
  // This may still render when the address has already moved on. Its query then belongs to another
  // page and must not be taken for a request.
  const isHere = pathname === codeRoutes.handoff()
  const id = new URLSearchParams(queryString).get(HANDOFF_ID_PARAM)
  // With an id in the address there is no seed, so the replaced address does not start another
  // handoff.
  const seed = isHere && !id ? prepareWorkflowFix(queryString) : null

  // Sees the seed and storage of the latest render without making them dependencies of the effect.
  const keep = useEffectEvent(() => {
    const newId = crypto.randomUUID()
    // Its page says so when it was not written.
    if (seed) writeSessionHandoff(storage, newId, { ...seed, submittedDraft: null })
    replace(handoffHref(newId))
  })
  // A boolean, because parsing on each render may give a new object, and the effect would then
  // store the same request again under another id.
  const isNew = seed !== null
  useEffect(() => {
    if (isNew) keep()
  }, [isNew])

  // Until the entries are loaded, a missing handoff can't be told from one not read yet.
  if (!isLoaded) return <CodeLoading />
  // The key mounts everything anew for another id, so no field or progress passes from one handoff
  // to the next.
  if (id) return <Handoff key={id} id={id} storage={storage} />
  // A seed waits here for its new address. Not found is said only on the handoff address itself,
  // when it holds neither an id nor a readable request.
  return seed || !isHere ? <CodeLoading /> : <SurfaceRouteNotFound />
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
  // Also replaces a composer that is already shown, as soon as a write fails.
  if (!handoff || hasStorageError) return <HandoffStorageError id={id} source={source} />
  // Project data goes before an error, so a failed refetch does not take the composer away while
  // data is there.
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
          onRetry={() => void tryCodeAgain(project.refetch)}
        />
      ) : (
        <CodeLoading />
      )}
    </HandoffAccess>
  )
}
