interface UpdateHandlers {
  onChecked: (hasUpdate: boolean) => void
  onReady: (apply: () => void) => void
  onFailed: () => void
}

/** Watches for updates of the mini program. Other platforms have no update manager. */
export function watchUpdates({ onChecked, onReady, onFailed }: UpdateHandlers) {
  // #ifdef MP-WEIXIN
  const manager = uni.getUpdateManager()
  manager.onCheckForUpdate(({ hasUpdate }) => onChecked(hasUpdate))
  manager.onUpdateReady(() => onReady(() => manager.applyUpdate()))
  manager.onUpdateFailed(onFailed)
  // #endif
}
