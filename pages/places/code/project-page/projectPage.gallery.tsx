/*
 * Provides gallery examples of a project's page, each on a service that answers from memory. A
 * factory turns a project and a number into an example: it makes up that many sessions, hands them
 * out in pages and gives the number as the count. The examples are a linked folder with very many
 * sessions, an empty project with a long name and a read-only cloud project.
 */
import { useState } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { createOptimisticSession } from "../../../coding/session-records/index.ts"
import {
  aCloudProject,
  aFolderProject,
  answerForHome,
  codeServiceWith,
  ExampleHome
} from "../home/examples/ExampleHome.tsx"

/**
 * Titles and states both have five entries and are picked by the same remainder, so they go in
 * fixed pairs: session 7 gets the entry at index 2 of each. Adding to just one list breaks the
 * pairs and gives more combinations.
 */
const titles = [
  "Show the order cut-off",
  "Smaller product pictures",
  "Basket forgets the gift note",
  "German postcode check",
  "Slow query on Mondays"
]
const states: readonly Partial<CodeSession>[] = [
  { status: "active" },
  { status: "blocked", waitKind: "question" },
  { status: "blocked", waitKind: "idle", worktree: true },
  { status: "failed" },
  { status: "blocked", waitKind: "idle", currentHostKind: "cloud-sandbox" }
]

/**
 * Each session is 40 minutes older than the one before it, so index 3 was last active two hours
 * ago. The state is spread last, so that it wins over the fields of the optimistic record.
 */
const sessionsOf = (projectId: string, count: number): readonly CodeSession[] =>
  Array.from({ length: count }, (_, index) => ({
    ...createOptimisticSession(projectId, `${index}`, "local"),
    id: `session-${index}`,
    title: titles[index % titles.length]!,
    bumpedAt: new Date(Date.now() - index * 40 * 60_000).toISOString(),
    ...states[index % states.length]
  }))

const pageOf = (project: Project, sessionCount: number) => ({
  Example: function Example() {
    // The initializer keeps one service and one set of sessions for the example; making them in
    // each render would give new times and a new service every time.
    const [service] = useState(() => {
      answerForHome()
      const sessions = sessionsOf(project.id, sessionCount)
      return codeServiceWith([project], {
        "projectLinks.resolveRoot": ({ rootPath }: { rootPath: string }) => ({
          eligible: true,
          root: { directoryPath: rootPath, directoryName: project.name }
        }),
        "projectLinks.pickerLoad": () => ({
          candidates: {
            items: [{ projectId: "c", name: "stock-api", recommended: true }],
            nextCursor: null
          }
        }),
        "sessions.count": () => ({ count: sessionCount }),
        "sessions.list": ({ cursor }: { cursor?: string | null }) => {
          // The cursor is the next start index as text, and null means the beginning. With 2000
          // sessions the first page holds 0 to 49 and gives "50"; the page from 1950 ends at 2000,
          // which is not below the count, so it gives null.
          const start = Number(cursor ?? 0)
          const end = start + 50
          return {
            items: sessions.slice(start, end),
            nextCursor: end < sessionCount ? `${end}` : null
          }
        }
      })
    })
    // Encoding keeps an id with slashes in it within one segment of the path.
    const href = `/code/${encodeURIComponent(project.id)}`
    return <ExampleHome service={service} href={href} chooseFolder={null} />
  },
  frameHeight: 760
})

/**
 * A folder that is linked to a cloud project, so that the page has both sides to show.
 */
const shop: Project = {
  ...aFolderProject("creamery-shop"),
  cloudProjectId: "c",
  cloudProject: aCloudProject({ instructions: "Prices are in cents." })
} as Project

export default {
  title: "Project of coding",
  examples: {
    "With 2,000 sessions": pageOf(shop, 2000),
    "Without one, and a long name": pageOf(
      { ...aFolderProject("label-printer"), name: "Donaudampfschifffahrtsgesellschaft".repeat(4) },
      0
    ),
    "Somebody else’s": pageOf(aCloudProject({ isReadOnly: true }), 3)
  }
} satisfies GallerySection
