/*
 * Shows the task pages and the dialog in the gallery, each in the states that are hard to reach by
 * hand. Every example sets up its own answers from the service and then renders within
 * ExampleTasks, so the real components run on made-up data.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { TaskDialog } from "./dialog/TaskDialog.tsx"
import { answerTasks, type TasksService } from "./examples/answerTasks.ts"
import { anExecution, aTask, taskId } from "./examples/aTask.ts"
import { ExampleTasks } from "./examples/ExampleTasks.tsx"
import { TaskExecutionsLoading, TaskExecutionsPage } from "./executions/TaskExecutionsPage.tsx"
import { TasksLoading } from "./overview/TasksLoading.tsx"
import { TasksPage } from "./overview/TasksPage.tsx"

/**
 * 21 letters taken eight times: 168 without a space, to show how a layout copes with text that
 * can't wrap.
 */
const longWord = "Donaudampfschifffahrt".repeat(8)

/**
 * The ids differ only in the last digit. That needs a taskId ending in 1: otherwise replace
 * changes nothing, and the second and third tasks share one id.
 */
const tasks = [
  aTask({ lastExecution: anExecution() }),
  aTask({
    id: taskId.replace(/1$/, "2"),
    name: longWord,
    status: "paused",
    nextRunAt: null,
    lastExecution: anExecution({ status: "waiting" })
  }),
  aTask({
    id: taskId.replace(/1$/, "3"),
    name: "Order the fridges",
    schedule: { type: "once", at: "2026-05-08T10:00:00Z" },
    status: "completed",
    nextRunAt: null,
    lastExecution: anExecution({ status: "failed" })
  })
]

const executions = [
  anExecution({ id: "6", status: "queued", chatId: null }),
  anExecution({ id: "5", status: "running" }),
  anExecution({
    id: "4",
    status: "waiting",
    reason: { type: "connector_not_allowed", connectorName: longWord }
  }),
  anExecution({ id: "3" }),
  anExecution({ id: "2", status: "failed", reason: { type: "answer_failed" } }),
  anExecution({ id: "1", status: "canceled" })
]

/**
 * Without a service of its own, an example gets the tasks but no executions.
 */
const example = (children: ReactNode, frameHeight: number, service: TasksService = { tasks }) => ({
  Example: function Example() {
    // As the initial state this runs in the first render, ahead of the children's, so the answers
    // stand before a page asks, and rendering again doesn't set them up anew.
    useState(() => answerTasks(service))
    return (
      <ExampleTasks>
        <div className="h-dvh">{children}</div>
      </ExampleTasks>
    )
  },
  frameHeight
})

/**
 * Takes the place of an answer, to show the dialog when its libraries can't be read.
 */
const refuse = (): never => {
  throw new Error("Refused")
}

/**
 * "None yet" passes an empty object, since leaving the service out would bring in the default
 * tasks.
 */
export default {
  title: "Tasks",
  examples: {
    "All tasks": example(<TasksPage seedKey="nora" />, 640),
    "None yet": example(<TasksPage seedKey="nora" />, 560, {}),
    "On their way": example(<TasksLoading />, 420),
    "One task": example(<TaskExecutionsPage taskId={taskId} />, 900, { tasks, executions }),
    "One that never ran": example(<TaskExecutionsPage taskId={taskId} />, 640),
    "One on its way": example(<TaskExecutionsLoading />, 640),
    "A new one": example(<TaskDialog onClose={() => {}} />, 860),
    "One that is changed": example(<TaskDialog task={tasks[2]!} onClose={() => {}} />, 860, {
      tasks,
      libraries: refuse
    })
  }
} satisfies GallerySection
