import { useQuery } from "@tanstack/react-query"
import type { ComponentType } from "react"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"

export const place = createAppNavigationLocationStore({
  pathname: "/work/projects/shop",
  queryString: ""
})
const go = (pathname: string): void => place.setState({ pathname, queryString: "" })
const movement = { push: go, replace: go, prefetch: () => {} }
const actions = { ...movement, ...createAppLinks(movement) }

interface ExampleProjectProps {
  /** A part of the page. */
  readonly View: ComponentType<{ readonly project: ProjectWithChats }>
}

/** With the project "shop", as the service tells it. */
export const ExampleProject = ({ View }: ExampleProjectProps) => (
  <ExampleAccount>
    <AppNavigationProvider store={place} actions={actions}>
      <WithProject View={View} />
    </AppNavigationProvider>
  </ExampleAccount>
)

function WithProject({ View }: ExampleProjectProps) {
  const read = procedureUtils.project.byId.queryOptions({ id: "shop" })
  const { data: project } = useQuery(read, queryClient)
  return project && <View project={project} />
}
