interface UpdateHandlers {
  checked: (hasUpdate: boolean) => void
  ready: (apply: () => void) => void
  failed: () => void
}

/** Watches for updates of the mini program. Other platforms have no update manager. */
export function watchUpdates({ checked, ready, failed }: UpdateHandlers) {
  // #ifdef MP-WEIXIN
  const manager = uni.getUpdateManager()
  manager.onCheckForUpdate(({ hasUpdate }) => checked(hasUpdate))
  manager.onUpdateReady(() => ready(() => manager.applyUpdate()))
  manager.onUpdateFailed(failed)
  // #endif
  void [checked, ready, failed]
}
