/*
 * Adds saving of a sound to the setup that small windows share.
 */
import { DictationChannels, type DictationAPI } from "#shared/desktop/dictation/channels.ts"
import "./smallWindow.ts"

const dictationAPI: DictationAPI = {
  async saveSound(sound) {
    await desktopShell.invoke(DictationChannels.SAVE_SOUND, sound)
  }
}
Object.assign(window, { dictationAPI })
