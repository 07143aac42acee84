export { SessionDock } from "./SessionDock.tsx"
export { SessionDockBar } from "./SessionDockBar.tsx"
export { StepActionsContext } from "./collections/StepTargets.tsx"
export { useLoopMenu } from "./collections/useLoopMenu.tsx"
