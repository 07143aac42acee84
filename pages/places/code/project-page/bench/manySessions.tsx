/*
 * Mounts the project page on its own, with example services in place of real ones, so that opening
 * a project can be timed. It holds two projects, one with 20 sessions and one with 2,000. Which of
 * them is on stage lives in a module variable outside React, and the page reads it through a small
 * subscription. Two functions on the global object change that variable, and a benchmark calls
 * them from outside.
 */
import { useSyncExternalStore } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { SivoProvider } from "../../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../../base/i18n/index.ts"
import { SivoKeybindingProvider } from "../../../../base/keybindings/index.ts"
import { NewSessionExchangeProvider } from "../../../../coding/composer/index.ts"
import { useMarkNotificationsListened } from "../../../../coding/session-lists/index.ts"
import { aSession } from "../../../../coding/session-records/caches/examples/aSession.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import { ExampleCodeAccess } from "../../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleNavigation } from "../../../../service/navigation/examples/ExampleNavigation.tsx"
import { ChatInputProvider } from "../../../../talk/composer/index.ts"
import { aCloudProject, answerForHome, codeServiceWith } from "../../home/examples/ExampleHome.tsx"
import { ProjectPageOf } from "../ProjectPage.tsx"
import "../../../../base/design-system/styles.css"

/**
 * The keys serve as project ids and names too, so a further size needs an entry here and its list
 * of sessions below.
 */
const counts = { few: 20, many: 2000 }

/**
 * Each session is a minute older than the one before it: index 0 is from now, index 5 from five
 * minutes ago. The list is thus in order from newest to oldest, and "Session 5" is near the top
 * for both sizes.
 */
const sessionsOf = (projectId: string, count: number): readonly CodeSession[] =>
  Array.from({ length: count }, (_, index) =>
    aSession({
      id: `${projectId}-${index}`,
      projectId,
      title: `Session ${index}`,
      bumpedAt: new Date(Date.now() - index * 60_000).toISOString()
    })
  )

let shown: keyof typeof counts | null = null
const listeners = new Set<() => void>()

/**
 * The variable is set first, because the listeners make React read it again. flushSync renders
 * before the function returns, so the work falls into the call being measured and not into a later
 * task.
 */
function show(next: typeof shown): void {
  shown = next
  flushSync(() => listeners.forEach((listener) => listener()))
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function Stage() {
  // The snapshot is a string or null, which compares equal between renders as long as nothing was
  // opened or closed.
  const projectId = useSyncExternalStore(subscribe, () => shown)
  // As in the app, whose sidebar hears of all changes.
  useMarkNotificationsListened()
  return (
    <main className="flex h-dvh flex-col">
      {projectId && <ProjectPageOf projectId={projectId} />}
    </main>
  )
}

interface ProjectInput {
  readonly projectId: keyof typeof counts
}

answerForHome()
const projects = Object.keys(counts).map((id) => aCloudProject({ id, name: id }))
/**
 * The records are made once while the module loads, so that their creation does not count towards
 * the time of opening a project.
 */
const sessions = { few: sessionsOf("few", counts.few), many: sessionsOf("many", counts.many) }
/**
 * The list comes in a single answer, and the null cursor says that nothing follows. The page
 * therefore gets 2,000 items at once for "many".
 */
const service = codeServiceWith(projects, {
  "sessions.count": ({ projectId }: ProjectInput) => ({ count: counts[projectId] }),
  // As if somebody had looked at all of them before.
  "sessions.list": ({ projectId }: ProjectInput) => ({
    items: sessions[projectId],
    nextCursor: null
  })
})
createRoot(document.getElementById("root")!).render(
  <EnglishTexts>
    <SivoProvider themeStore={{ subscribe: () => () => {}, get: () => "light", set: () => {} }}>
      <SivoKeybindingProvider>
        <ExampleAccount>
          <ExampleCodeAccess service={service}>
            <ExampleNavigation pathname="/code">
              <ChatInputProvider>
                <NewSessionExchangeProvider>
                  <Stage />
                </NewSessionExchangeProvider>
              </ChatInputProvider>
            </ExampleNavigation>
          </ExampleCodeAccess>
        </ExampleAccount>
      </SivoKeybindingProvider>
    </SivoProvider>
  </EnglishTexts>
)

// The benchmark evaluates these by name as strings, so renaming one here breaks it without a type
// error. Closing unmounts the page, and the next opening mounts it anew.
Object.assign(globalThis, {
  closeProject: () => show(null),
  openProject: (name: keyof typeof counts) => show(name)
})
