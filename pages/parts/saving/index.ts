export { ChangedElsewhereAlert, ChooseTextButtons, type ChosenText } from "./ChangedElsewhere.tsx"
export { SaveStatus, type SaveStatusProps } from "./SaveStatus.tsx"
