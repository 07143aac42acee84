/*
 * Sets up a page on which the sidebar can be measured with any number of sessions. One function
 * mounts it anew with example data, the other changes sessions one after the other and waits for a
 * paint each time. Both are put on window, because the benchmark calls them by name from outside.
 * The sidebar must be opened before a change has any effect.
 */
import { createRoot } from "react-dom/client"
import { SivoProvider } from "../../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../../base/i18n/index.ts"
import { aCodeProject, ExampleSessions, sessionsCalled } from "../../examples/aSessionService.ts"
import { answerForCodeSidebar, ExampleCodeSidebar } from "../../examples/ExampleCodeSidebar.tsx"
import { place } from "../../examples/ExampleSidebar.tsx"
import "../../../../base/design-system/styles.css"

const STARTED_BY_EACH = 4
let close = () => {}
let change = () => {}

/** Every fifth session has started the four after it. */
function openSidebar(count: number): void {
  // Unmounts the sidebar of the call before, so that its root is gone when a new one is made on
  // the same element.
  close()
  answerForCodeSidebar()
  place.setState({ pathname: "/code", queryString: "" })
  const titles = Array.from({ length: count }, (_, index) => `Session ${index}`)
  const listed = sessionsCalled("shop", titles).map((session, index) => {
    // Index 7 gives 7 - 7 % 5 = 5, so Session 7 was started by Session 5. Index 5 gives itself and
    // stays a starter.
    const starter = index - (index % (STARTED_BY_EACH + 1))
    return starter === index
      ? session
      : Object.assign(session, { startedBySessionId: titles[starter] })
  })
  const sessions = new ExampleSessions([aCodeProject("shop")], listed)
  let changes = 0
  change = () => {
    changes++
    const bumpedAt = new Date(Date.now() + changes).toISOString()
    // Steps of 37 spread the changes: 37, 74, 111 and so on, wrapped at count. No session repeats
    // before all have had a turn unless count is a multiple of 37.
    sessions.tell(titles[(changes * 37) % count]!, { title: `Changed ${changes}`, bumpedAt })
  }
  const root = createRoot(document.getElementById("root")!)
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <ExampleCodeSidebar service={sessions.service} />
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
}

/** Each is painted before the next one comes. */
async function changeSessions(count: number): Promise<void> {
  for (let index = 0; index < count; index++) {
    change()
    // The frame callback runs before the paint, and the timeout set in it comes after.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  }
}

Object.assign(window, { openSidebar, changeSessions })
