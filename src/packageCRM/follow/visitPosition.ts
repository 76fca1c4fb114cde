import { formatPosition } from '@/app/geocoding'
import { checkLocationSetting, getPositionWithTimeout } from '@/app/position'
import { showError } from '@/state/messages'
import { toastService } from '@/state/toast'

/**
 * Returns the current position for a visit. If it isn't available, shows the reason and returns undefined, because a
 * visit can't be saved without it.
 */
export async function getVisitPosition() {
  if (!await checkLocationSetting())
    return
  toastService.loading({ message: '定位中...', delay: 0 })
  try {
    return { location: formatPosition(await getPositionWithTimeout('gcj02')) }
  }
  catch (reason: any) {
    const errorText = String(reason?.errMsg ?? reason?.message)
    if (errorText === 'timeout') {
      showError('没有收到定位信号，请到窗边或室外再保存')
    }
    else {
      showError(errorText.includes('频繁调用')
        ? '操作频繁，请稍后重试！'
        : '定位失败，请确定系统设置定位已打开和小程序已授权定位权限，稍后再试')
    }
  }
  finally {
    toastService.clear()
  }
}
