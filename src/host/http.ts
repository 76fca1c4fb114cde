import { clockOffset, correctClock } from '@/utils/backendTime'
import { normalizeResponse } from '@/utils/records'
import { signParams } from '@/utils/signParams'

export interface HttpResponse {
  status: number
  body: unknown
  /** The platform's result message, for example "request:ok". */
  errMsg: string
}

interface HttpRequest {
  url: string
  method?: 'GET' | 'POST'
  data?: object
  contentType?: string
}

/**
 * Whether the response stays unchanged. The app sends these settings back as a whole, so a missing key would delete a
 * setting.
 */
const staysUnchanged = (url: string) => url.endsWith('/enterprise_config/batch_get_by_module')

/** Resolves with any response of the server, and rejects only if there is none. */
export function send(request: HttpRequest, isRepeated = false): Promise<HttpResponse> {
  const { url, method = 'POST', data, contentType = 'application/json' } = request
  const offsetWhenSigned = clockOffset
  const start = Date.now()
  return new Promise<HttpResponse>((resolve, reject) => {
    uni.request({
      url,
      method,
      data,
      header: { 'content-type': contentType },
      // The phone app has other defaults than documented: it would accept any certificate, and wait for ten minutes.
      sslVerify: true,
      timeout: 60_000,
      success: ({ statusCode, data: body, errMsg, header }: UniApp.RequestSuccessCallbackResult & { errMsg?: string }) => {
        // The date of a delayed response is outdated, for example after the phone was in standby.
        if (Date.now() - start < 60_000)
          correctClock(header?.date ?? header?.Date)
        // The backend has probably rejected the request because it was signed with the wrong time of the phone. Sign it
        // with the corrected time and send it again, but only once, because the clocks of several servers may differ.
        if (!isRepeated && clockOffset !== offsetWhenSigned && (body as { success?: boolean })?.success === false && data && 'sign' in data)
          return resolve(send({ ...request, data: signParams(data, {}) }, true))
        resolve({ status: statusCode, body: staysUnchanged(url) ? body : normalizeResponse(body), errMsg: errMsg ?? 'request:ok' })
      },
      fail: reject,
    })
  })
}
