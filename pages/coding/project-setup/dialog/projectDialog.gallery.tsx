import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { aCloudProject, aFolderProject } from "../../../places/code/home/examples/ExampleHome.tsx"
import type { CodeAnswers } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { aRepository, aScope } from "../repositories/examples/gitProviderAnswers.ts"
import { createRepoDraftFromGitProviderRepository } from "../repositories/listing/repositorySelection.ts"
import { CreateProjectDialog } from "./CreateProjectDialog.tsx"
import { EditProjectDialog } from "./EditProjectDialog.tsx"
import {
  answerForProjects,
  ExampleProjects,
  projectService
} from "./examples/ExampleNewProject.tsx"
import { emptyDialog, type ProjectDialogState } from "./projectDialogState.ts"

const aDraft = (name: string) => createRepoDraftFromGitProviderRepository(aRepository(name))
const repositories = [aDraft("tidewater/shop-0002"), aDraft("tidewater/shop-0007")]
const longName = "harbour-".repeat(12)

const dialog = (entered?: ProjectDialogState, answers: CodeAnswers = {}) => ({
  Example: function Example() {
    const [service] = useState(() => {
      answerForProjects()
      return projectService(answers)
    })
    return (
      <ExampleProjects service={service} entered={entered}>
        <CreateProjectDialog
          isOpen
          onOpenChange={() => {}}
          completion={{ type: "return_to_caller" }}
          chooseFolder={async () => "/home/nora/web-shop"}
        />
      </ExampleProjects>
    )
  },
  frameHeight: 680
})

const picker = {
  ...emptyDialog,
  step: "select_repositories",
  selection: [],
  leadsTo: "select_repositories"
} satisfies ProjectDialogState

const list = { ...picker, lastScope: aScope("tidewater"), selection: repositories }
const bound = { ...list, draft: { name: "Shop", repositories } }

const edit = (project: Parameters<typeof EditProjectDialog>[0]["project"]) => ({
  Example: function Example() {
    const [service] = useState(() => {
      answerForProjects()
      return projectService()
    })
    return (
      <ExampleProjects service={service}>
        <EditProjectDialog project={project} isOpen onOpenChange={() => {}} onDeleted={() => {}} />
      </ExampleProjects>
    )
  },
  frameHeight: 680
})

export default {
  title: "Dialog of coding projects",
  examples: {
    "What it is made of": dialog(),
    "Choose a provider": dialog(picker),
    "Connect a provider": dialog(bound, {
      "gitProvider.connectionStatus": () => ({ status: "disconnected" })
    }),
    "Choose repositories": dialog(bound),
    "Single sign-on": dialog(bound, {
      "gitProvider.listRepositories": () => ({
        repositories: [],
        nextCursor: null,
        ssoAuthorization: {
          organization: "tidewater",
          url: "https://github.com/orgs/tidewater/sso"
        }
      })
    }),
    "A folder and repositories": dialog({
      ...emptyDialog,
      step: "form",
      cameFrom: "start",
      draft: {
        name: longName,
        repositories: [...repositories, aDraft(`tidewater/${longName}`)],
        rootPath: `/home/nora/${longName}${longName}`
      }
    }),
    "Edit a project": edit(aCloudProject({ instructions: "Run the tests before you push." })),
    "Edit a folder": edit(aFolderProject("creamery-shop"))
  }
} satisfies GallerySection
