import { projectHref } from "../../../bots/projects/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { NewProjectPage } from "../NewProjectPage.tsx"

/** Where a project begins. It opens as soon as it is there. */
export function NewProjectRoute() {
  const { push } = useAppNavigationActions()
  return (
    <NewProjectPage
      onCancel={() => push(codeRoutes.bot())}
      onCreated={(projectId) => push(projectHref(projectId))}
    />
  )
}
