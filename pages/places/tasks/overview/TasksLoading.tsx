/*
 * Draws the list page's header with its real icon, title and description, and a skeleton where the
 * tasks belong. It reads no task data, so it can render before any has arrived.
 */
import { IconCalendarClock, PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { TasksListSkeleton } from "../taskSkeletons.tsx"

/** Stands for the page of all tasks. */
export function TasksLoading() {
  const t = useTranslations("Tasks")
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconCalendarClock}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        <TasksListSkeleton />
      </PageLayout.Content>
    </PageLayout>
  )
}
