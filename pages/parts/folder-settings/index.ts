export { useFolderSettings } from "./useFolderSettings.ts"
