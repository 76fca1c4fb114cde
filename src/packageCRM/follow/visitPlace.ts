import { pointText } from '@/app/geocoding'
import { checkLocationSetting, locateNow } from '@/app/position'
import { showError } from '@/state/messages'
import { toastService } from '@/state/toast'

/** Where the phone is, as a visit records it. Without it there is nothing to save, and the person knows why. */
export async function placeOfVisit() {
  if (!await checkLocationSetting())
    return
  toastService.loading({ message: '定位中...', delay: 0 })
  try {
    return { location: pointText(await locateNow('gcj02')) }
  }
  catch (reason: any) {
    const cause = String(reason?.errMsg ?? reason?.message)
    if (cause === 'timeout')
      showError('没有收到定位信号，请到窗边或室外再保存')
    else
      showError(cause.includes('频繁调用') ? '操作频繁，请稍后重试！' : '定位失败，请确定系统设置定位已打开和小程序已授权定位权限，稍后再试')
  }
  finally {
    toastService.clear()
  }
}
