const descriptions: Readonly<Record<number, string>> = {
  [-9]: '文件或目录不存在',
  [-8]: '文件或目录已存在',
  [-7]: '文件或目录名错误或无权访问',
  [-6]: 'access_token无效，请重新授权',
  [-3]: '文件不存在',
  [-1]: '权益已过期',
  0: '操作成功',
  2: '参数错误，请检查请求参数',
  6: '不允许接入用户数据，请10分钟后重试',
  10: '转存文件已经存在',
  11: '用户不存在',
  12: '批量转存出错',
  111: '有其他异步任务正在执行，请稍后重试',
  133: '播放广告中，请稍后重试',
  255: '转存数量太多',
  2131: '该分享不存在',
  20011: '应用审核中，仅限前10个完成OAuth授权的用户测试应用',
  20012: '访问超限，调用次数已达上限，触发限流',
  20013: '权限不足，当前应用无接口权限',
  31023: '参数错误，请检查请求参数',
  31024: '没有访问权限',
  31034: '命中接口频控，请求过于频繁',
  31045: 'access_token验证未通过，请重新授权',
  31061: '文件已存在',
  31062: '文件名无效，请检查是否包含特殊字符',
  31064: '上传路径错误，请检查上传路径格式',
  31066: '文件名不存在',
  31190: '文件不存在，请检查分片上传是否完整',
  31299: '第一个分片的大小必须等于4MB',
  31301: '非音视频文件',
  31304: '视频格式不支持播放',
  31326: '命中防盗链，请检查请求头',
  31338: '当前视频码率太高暂不支持流畅播放',
  31339: '非法媒体文件',
  31341: '视频正在转码，请稍后重试',
  31346: '视频转码失败',
  31347: '当前视频太长，暂不支持在线播放',
  31355: '参数异常，请检查uploadid参数',
  31360: 'url过期，请重新获取',
  31362: '签名错误，请检查链接地址是否完整',
  31363: '分片缺失，请检查分片是否全部上传',
  31364: '超出分片大小限制，建议以4MB作为上限',
  31365: '文件总大小超限，请检查会员等级限制',
  31649: '字幕不存在',
  42202: '文件个数超过相册容量上限',
  42203: '相册不存在',
  42210: '部分文件添加失败',
  42211: '获取图片分辨率失败',
  42212: '共享目录文件上传者信息查询失败',
  42213: '共享目录鉴权失败，没有共享目录的权限',
  42214: '获取文件详情失败',
  42905: '查询用户名失败，可重试',
  50002: '播单id不存在',
}

/** Baidu Netdisk has refused something, by a number. */
export class BaiduError extends Error {
  override readonly name = 'BaiduError'
  readonly errno: number

  /** What the drive says itself is better than what its number means in general. */
  constructor(errno: number, said: string) {
    super(said || (descriptions[errno] ?? `百度网盘操作失败 (错误码: ${errno})`))
    this.errno = errno
  }

  /** The diary has to come in anew. */
  get isAboutToken(): boolean {
    return this.errno === -6 || this.errno === 31045
  }

  get isExisting(): boolean {
    return this.errno === -8
  }

  get isAboutHaste(): boolean {
    return [6, 20012, 31034].includes(this.errno)
  }
}
