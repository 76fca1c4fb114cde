interface UpdateHandlers {
  checked: (hasUpdate: boolean) => void
  ready: (apply: () => void) => void
  failed: () => void
}

/** The mini program's own updates; other hosts have no such manager. */
export function watchUpdates({ checked, ready, failed }: UpdateHandlers) {
  // #ifdef MP-WEIXIN
  const manager = uni.getUpdateManager()
  manager.onCheckForUpdate(({ hasUpdate }) => checked(hasUpdate))
  manager.onUpdateReady(() => ready(() => manager.applyUpdate()))
  manager.onUpdateFailed(failed)
  // #endif
  void [checked, ready, failed]
}
