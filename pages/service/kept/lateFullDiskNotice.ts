import { createLateComponent } from "../../base/design-system/index.ts"

// Most disks have room.
export const FullDiskNotice = createLateComponent(
  async () => (await import("./FullDiskNotice.ts")).FullDiskNotice
)
