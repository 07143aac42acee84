/*
 * Opens the file picker through a hidden input and hands each chosen file to uploadPlugin. A
 * success brings a toast that leads to the new plugin; a failure brings nothing here, because the
 * list of failed uploads reports it. The button's busy state comes from the shared uploads, so it
 * also shows those begun before the button was mounted.
 */
import { useRef } from "react"
import { IconFolderUpload, SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getPluginPath, getPluginTitle } from "../../../parts/plugins/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { uploadPlugin, usePluginUploads } from "./pluginUploads.ts"

/** Adds plugins that lie on this machine as ZIP files. */
export function PluginUploadButton() {
  const t = useTranslations("Plugins.upload")
  const { push } = useAppNavigationActions()
  const { isUploading } = usePluginUploads()
  const input = useRef<HTMLInputElement>(null)
  const upload = async (file: File): Promise<void> => {
    const plugin = await uploadPlugin(file)
    if (!plugin) return
    const open = () => push(getPluginPath(plugin.id))
    toast.success({
      title: t("added", { name: getPluginTitle(plugin) }),
      actions: [{ children: t("open"), onClick: open }]
    })
  }
  return (
    <>
      <SivoButton
        icon={IconFolderUpload}
        isLoading={isUploading}
        onClick={() => input.current?.click()}
      >
        {t("button")}
      </SivoButton>
      <input
        ref={input}
        type="file"
        hidden
        multiple
        accept=".zip,application/zip"
        onChange={({ currentTarget }) => {
          // Copied into an array first, because clearing the input below also empties its list of
          // files.
          const files = Array.from(currentTarget.files ?? [])
          // The same file can be chosen once more.
          currentTarget.value = ""
          // Nobody waits for these: uploadPlugin gives null instead of rejecting when an upload
          // fails, and the uploads queue up by themselves.
          for (const file of files) void upload(file)
        }}
      />
    </>
  )
}
