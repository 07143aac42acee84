import { TwoColumnListSkeleton } from "../../service/routes/index.ts"

const SKELETON_ROWS = 6

export const PluginsListSkeleton = () => <TwoColumnListSkeleton rowCount={SKELETON_ROWS} />
