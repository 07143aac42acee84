/*
 * Draws placeholders for a task's details, instructions and runs and for the list of tasks. None
 * takes props or reads data, so each can stand before anything has been loaded. The first two are
 * plain blocks marked as busy; the lists leave their rows to RowSkeletons.
 */
import { SivoListGroup, SivoListHeading, SivoSkeleton } from "../../base/design-system/index.ts"
import { BleedListView, RowSkeletons } from "../../service/routes/index.ts"

/**
 * Fixed numbers, as nothing here is told how many rows will follow.
 */
const DETAIL_ROW_COUNT = 4
const RUN_ROW_COUNT = 5
const SKELETON_ROW_COUNT = 6

/** Stands for what a task is: names and their values. */
export const TaskDetailsSkeleton = () => (
  <div aria-busy className="flex flex-col gap-3">
    {Array.from({ length: DETAIL_ROW_COUNT }, (_, row) => (
      <div key={row} className="flex items-center gap-4">
        <div className="w-32 shrink-0">
          <SivoSkeleton className="h-4 w-20" />
        </div>
        <SivoSkeleton className="h-4 w-40 max-w-full" />
      </div>
    ))}
  </div>
)

/**
 * The last bar is shorter, like the end of a paragraph.
 */
export const TaskInstructionsSkeleton = () => (
  <div aria-busy className="flex flex-col gap-3">
    <SivoSkeleton className="h-4 w-full" />
    <SivoSkeleton className="h-4 w-full" />
    <SivoSkeleton className="h-4 w-full" />
    <SivoSkeleton className="h-4 w-3/4" />
  </div>
)

/** Stands for what a task has done. */
export const TaskRunsSkeleton = () => (
  <BleedListView skeleton>
    <SivoListGroup>
      <SivoListHeading />
      <RowSkeletons count={RUN_ROW_COUNT} />
    </SivoListGroup>
  </BleedListView>
)

/**
 * Unlike the runs, these rows have a description and no heading above them.
 */
export const TasksListSkeleton = () => (
  <BleedListView skeleton>
    <SivoListGroup separator={false}>
      <RowSkeletons count={SKELETON_ROW_COUNT} hasDescription />
    </SivoListGroup>
  </BleedListView>
)
