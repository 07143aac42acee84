/*
 * Shows the home of coding in the gallery in three states: with projects, at the first start, and
 * on the web during an incident. Each example gets its own service from the function that it hands
 * to home.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import {
  aCloudProject,
  aFolderProject,
  answerForHome,
  codeServiceWith,
  ExampleHome
} from "./examples/ExampleHome.tsx"

/**
 * Takes a function and not a service, so nothing is created until the example is shown.
 */
const home = (open: () => ReturnType<typeof codeServiceWith>, isOnWeb = false) => ({
  Example: function Example() {
    // Runs once per mount, before ExampleHome renders, so the account's answers are there for its
    // first requests.
    const [service] = useState(() => {
      answerForHome({ isOnWeb })
      return open()
    })
    return <ExampleHome service={service} chooseFolder={async () => "/home/nora/label-printer"} />
  },
  frameHeight: 560
})

export default {
  title: "Home of coding",
  examples: {
    "With projects": home(() =>
      codeServiceWith([
        aFolderProject("creamery-shop"),
        aFolderProject("label-printer"),
        aCloudProject()
      ])
    ),
    "First start": home(() => codeServiceWith([])),
    "Without a project": home(
      () =>
        codeServiceWith([aFolderProject("creamery-shop")], {
          "incident.status": () => ({
            activeIncidents: [{}],
            statusPageUrl: "https://status.oska.test"
          })
        }),
      true
    )
  }
} satisfies GallerySection
