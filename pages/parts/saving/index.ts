export { ChangedElsewhereAlert, ChooseTextButtons, type ChosenText } from "./ChangedElsewhere.tsx"
export { ChangedFileAlert } from "./ChangedFileAlert.tsx"
export { SaveStatus } from "./SaveStatus.tsx"
