/*
 * Renders the list of tasks with the signed-in user's id as seed.
 */
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { TasksPage } from "./TasksPage.tsx"

export function TasksRoute() {
  const { user } = useAuthenticatedSession().session
  return <TasksPage seedKey={user.id} />
}
