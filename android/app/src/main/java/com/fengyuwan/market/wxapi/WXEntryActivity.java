package com.fengyuwan.market.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

/** WeChat answers to the class of this name, in this package. */
public class WXEntryActivity extends WechatResponseActivity {}
