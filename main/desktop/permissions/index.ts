export { Permissions, type PermissionId } from "./Permissions.ts"
